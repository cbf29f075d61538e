#pragma once
#include <vector>

#include "engine/base/Geometry.h"

// Returns a random position around `center`. Its distance from `center` is within `minMaxDistance`. An obstacle may
// block the position.
Point GetRandomPositionAround(Point center, Vec minMaxDistance);
// Returns a random position that is `radius` away from `center` and not blocked by an obstacle. After too many failed
// attempts, the position may be blocked.
Point GetFreePositionAround(Point center, float radius);
// Returns a random position around `center` that is not blocked by an obstacle. Its distance from `center` is within
// `minMaxDistance`.
Point GetFreePositionAround(Point center, Vec minMaxDistance);
// Returns `positionCount` random positions that are `radius` away from `center` and more than `minSpacing` apart. If
// there is not enough room, the positions are evenly spaced around the circle.
std::vector<Point> GetRandomPositionWithoutOverlapping(Point center, float radius, float minSpacing, int positionCount);
