#pragma once
#include <vector>

#include "engine/base/Geometry.h"

// Any place at a distance between these two, whatever stands there.
Point AnyPlaceAround(Point middle, Vec distance);
// A place at that distance, in any direction, where nothing stands in the way. Where there is none, any.
Point FreePlaceAround(Point middle, float radius);
// The same at a distance between these two.
Point FreePlaceAround(Point middle, Vec distance);
// So many places at that distance, in any direction, each farther than `apart` from all others. Where they do not fit
// like that, they stand evenly around the circle.
std::vector<Point> GetRandomPositionWithoutOverlapping(Point middle, float radius, float apart, int count);
