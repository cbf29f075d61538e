#pragma once
#include "engine/Geometry.h"

// A place at that distance, in any direction, where nothing stands in the way. Where there is none, any.
Point FreePlaceAround(Point middle, float radius);
