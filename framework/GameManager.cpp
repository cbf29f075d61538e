#include "framework/GameManager.h"

#include "engine/App.h"
#include "framework/Events.h"

static const Subscription pauses = On::Background.Listen([] { On::PauseGame.Post(); });
