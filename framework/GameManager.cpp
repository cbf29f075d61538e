#include "framework/GameManager.h"

#include "engine/App.h"
#include "framework/Events.h"

// Minimizing the window does not pause the game, because the player would lose a duel. It only posts LostFocus.
static const Subscription pauses = On::Background.Listen([] {
    if (App::IsMinimised()) On::LostFocus.Post();
    else On::PauseGame.Post();
});
