#pragma once
#include <vector>

#include "engine/base/Geometry.h"

class Enemy;

// Where the autopilot lets the hero go.
struct WalkTarget {
    Point Position;
    float PreferredDistance = 0;  // distance that the hero keeps to the target
};

// Returns the most important target, such as the portal to the next level, a boss, or the nearest loot. `enemies` are
// all living enemies.
WalkTarget ChooseWalkTarget(Point heroPosition, const std::vector<Enemy*>& enemies);
