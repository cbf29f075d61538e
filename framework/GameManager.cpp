#include "framework/GameManager.h"

#include "engine/App.h"
#include "framework/Events.h"

// Who puts a window away has not left the game, and must not lose a duel by it.
static const Subscription pauses = On::Background.Listen([] {
    if (App::IsMinimised()) On::LostFocus.Post();
    else On::PauseGame.Post();
});
