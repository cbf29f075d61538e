#pragma once
#include "engine/base/Geometry.h"

// A place at that distance, in any direction, where nothing stands in the way. Where there is none, any.
Point FreePlaceAround(Point middle, float radius);
// The same at a distance between these two.
Point FreePlaceAround(Point middle, Vec distance);
