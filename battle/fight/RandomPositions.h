#pragma once
#include <vector>

#include "engine/base/Geometry.h"

// Returns a random position at a distance within `distanceRange`. An obstacle may block the position.
Point GetRandomPositionAround(Point center, Vec distanceRange);
// Returns a random position without an obstacle at the distance `radius`. After too many failed attempts, the position
// may be blocked.
Point GetFreePositionAround(Point center, float radius);
// Returns a random position without an obstacle at a distance within `distanceRange`.
Point GetFreePositionAround(Point center, Vec distanceRange);
// Returns `count` random positions at the distance `radius`, more than `minDistance` apart. If there is not enough
// room, the positions are evenly spaced around the circle.
std::vector<Point> GetRandomPositionWithoutOverlapping(Point center, float radius, float minDistance, int count);
