#pragma once
#include "engine/base/Geometry.h"

// Returns a position high above a boss's target, inside the map and the visible area. If there is no room above,
// returns a position beside the target. `bossRadius` is the radius of the boss's body.
Point FindPositionHighAbove(Point target, float bossRadius);
