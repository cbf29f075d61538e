#pragma once
#include <vector>

#include "engine/base/Geometry.h"

// Any place at a distance between these two, whatever stands there.
Point GetRandomPositionAround(Point center, Vec distanceRange);
// A place at that distance, in any direction, where nothing stands in the way. Where there is none, any.
Point GetFreePositionAround(Point center, float radius);
// The same at a distance between these two.
Point GetFreePositionAround(Point center, Vec distanceRange);
// So many places at that distance, in any direction, each farther than `apart` from all others. Where they do not fit
// like that, they stand evenly around the circle.
std::vector<Point> GetRandomPositionWithoutOverlapping(Point center, float radius, float minDistance, int count);
