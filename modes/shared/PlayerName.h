#pragma once
#include "engine/device/Language.h"
#include "save/player/User.h"

// Returns the name that other players see, or "You" if the player has not set a name.
inline std::string GetPlayerName() { return Save::User.name.empty() ? Tr("You") : Save::User.name; }
