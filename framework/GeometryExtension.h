#pragma once
#include "engine/base/Geometry.h"

namespace GeometryExtension {

// The vector stretched until its longer side is exactly 1; below 0.1 that side counts as 0.1 for the other one.
// A side of nothing points left or down.
inline Vec MaxNormalized(Vec vec) {
    float x = std::abs(vec.X), y = std::abs(vec.Y), stretch = 1 / std::max({x, y, 0.1f});
    Vec size = x > y ? Vec{1, y * stretch} : Vec{x * stretch, 1};
    return {vec.X > 0 ? size.X : -size.X, vec.Y > 0 ? size.Y : -size.Y};
}

}  // namespace GeometryExtension
