#include "framework/GameManager.h"

#include "engine/App.h"
#include "framework/Events.h"

// Minimizing the window only posts LostFocus, because PauseGame makes the player lose a duel.
static const Subscription pauses = On::Background.Listen([] {
    if (App::IsMinimised()) On::LostFocus.Post();
    else On::PauseGame.Post();
});
