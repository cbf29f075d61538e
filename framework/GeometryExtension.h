#pragma once
#include "engine/base/Geometry.h"

namespace GeometryExtension {

// Scales the vector so that its longer component becomes 1 or -1. A component of 0 counts as negative.
inline Vec MaxNormalized(Vec vec) {
    float x = std::abs(vec.X), y = std::abs(vec.Y), stretch = 1 / std::max({x, y, 0.1f});
    Vec size = x > y ? Vec{1, y * stretch} : Vec{x * stretch, 1};
    return {vec.X > 0 ? size.X : -size.X, vec.Y > 0 ? size.Y : -size.Y};
}

}  // namespace GeometryExtension
