#pragma once
#include "engine/world/Object.h"
#include "modes/arena/ArenaReward.h"

// Shows the rewards of a match as icons in `parent`: gains in green, lost medals in red.
void ShowArenaReward(const ArenaReward& arenaReward, Object& parent);
