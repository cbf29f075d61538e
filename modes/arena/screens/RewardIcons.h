#pragma once
#include "engine/world/Object.h"
#include "modes/arena/ArenaReward.h"

// Adds an icon to `parent` for each reward of a match. Gains are green and lost medals are red.
void CreateArenaRewardIcons(const ArenaReward& arenaReward, Object& parent);
