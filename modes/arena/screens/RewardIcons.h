#pragma once
#include "engine/world/Object.h"
#include "modes/arena/ArenaReward.h"

// Lets the icons of a match's pay spring up there: gains in green, lost medals in red.
void ShowArenaReward(const ArenaReward& arenaReward, Object& parent);
