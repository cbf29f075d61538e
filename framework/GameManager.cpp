#include "framework/GameManager.h"

#include "engine/App.h"
#include "framework/Events.h"

namespace {
void PauseGame() { On::PauseGame.Post(); }
const Subscription background = On::Background.Listen(PauseGame), focus = On::LostFocus.Listen(PauseGame);
}  // namespace
