#pragma once
#include "engine/base/Geometry.h"

class Player;

// Returns the best direction for a fair player: towards the next target, around enemies and attacks. Prefers directions
// close to `currentDirection`.
Direction GetBestDirection(const Player& player, Direction currentDirection);
