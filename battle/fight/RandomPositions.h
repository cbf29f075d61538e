#pragma once
#include <vector>

#include "engine/base/Geometry.h"

// Returns a random position at a distance within `distanceRange`. It may be blocked.
Point GetRandomPositionAround(Point center, Vec distanceRange);
// Returns a random position at the given distance without an obstacle, or any position if all attempts fail.
Point GetFreePositionAround(Point center, float radius);
// Returns a random position without an obstacle at a distance within `distanceRange`.
Point GetFreePositionAround(Point center, Vec distanceRange);
// Returns `count` random positions at the distance `radius`, more than `minDistance` apart. If there is not enough
// room, the positions are evenly spaced around the circle.
std::vector<Point> GetRandomPositionWithoutOverlapping(Point center, float radius, float minDistance, int count);
