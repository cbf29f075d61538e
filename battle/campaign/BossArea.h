#pragma once
#include "engine/world/Template.h"

// Width of the largest boss, in units. A boss can pass through gaps of this width.
constexpr float MaxBossWidth = 3.2f;

// Removes the scenery that would disturb a boss fight in a fenced area. Leaves the scenery in the middle. Shows
// `removalEffect` where something was removed.
void ClearSceneryAlongFence(Point areaCenter, Vec areaSize, const Template& removalEffect);
