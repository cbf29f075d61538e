#pragma once
#include <cmath>

#include "engine/base/Geometry.h"

// Repeatable random values for the ground: the same position always has the same value.
namespace GroundNoise {
// Returns a number from 0 to 1 that is always the same for these arguments.
inline float GetValue(int x, int y, int seed) {
    unsigned hash = unsigned(x) * 73856093u ^ unsigned(y) * 19349663u ^ unsigned(seed + 7) * 83492791u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return float((hash ^ (hash >> 16)) & 0xFFFF) / 0x10000;
}

// Interpolates GetValue() between whole coordinates.
inline float GetSmoothValue(float x, float y, int seed) {
    const int column = int(std::floor(x)), row = int(std::floor(y));
    const float fractionX = SmoothStep(x - column), fractionY = SmoothStep(y - row);
    const float top = Lerp(GetValue(column, row, seed), GetValue(column + 1, row, seed), fractionX);
    const float bottom = Lerp(GetValue(column, row + 1, seed), GetValue(column + 1, row + 1, seed), fractionX);
    return Lerp(top, bottom, fractionY);
}
}  // namespace GroundNoise
