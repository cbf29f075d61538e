#pragma once
#include "engine/device/Language.h"
#include "save/player/User.h"

// What the player is called among other heroes: "You" as long as he has no name.
inline std::string GetPlayerName() { return Save::User.name.empty() ? Tr("You") : Save::User.name; }
