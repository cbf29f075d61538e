#pragma once
#include <vector>

#include "engine/base/Geometry.h"

// Returns a random position around `center`. Its distance from `center` is within `distanceRange`. An obstacle may
// block the position.
Point GetRandomPositionAround(Point center, Vec distanceRange);
// Returns a random position that is `radius` away from `center` and not blocked by an obstacle. After too many failed
// attempts, the position may be blocked.
Point GetFreePositionAround(Point center, float radius);
// Returns a random position around `center` that is not blocked by an obstacle. Its distance from `center` is within
// `distanceRange`.
Point GetFreePositionAround(Point center, Vec distanceRange);
// Returns `count` random positions that are `radius` away from `center` and more than `minDistance` apart. If there is
// not enough room, the positions are evenly spaced around the circle.
std::vector<Point> GetRandomPositionWithoutOverlapping(Point center, float radius, float minDistance, int count);
