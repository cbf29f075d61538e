#pragma once
#include "engine/base/Geometry.h"

namespace GeometryExtension {

// The vector stretched until its longer side is exactly 1; below 0.1 that side counts as 0.1 for the other one.
// A side of nothing points left or down.
inline Vec MaxNormalized(Vec v) {
    float x = std::abs(v.X), y = std::abs(v.Y), stretch = 1 / std::max({x, y, 0.1f});
    Vec size = x > y ? Vec{1, y * stretch} : Vec{x * stretch, 1};
    return {v.X > 0 ? size.X : -size.X, v.Y > 0 ? size.Y : -size.Y};
}

}  // namespace GeometryExtension
