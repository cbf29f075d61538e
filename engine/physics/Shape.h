#pragma once
#include <array>

#include "engine/base/Geometry.h"

// A shape somewhere in the world: a point, a line or a rectangle, rounded by a radius.
struct Shape {
    std::array<Point, 4> Corners;
    int Count = 1;
    float Radius = 0;

    static Shape Circle(Point center, float radius);
    static Shape Box(Point center, Vec size, float degrees = 0);
    // Round at both ends of its longer side.
    static Shape Capsule(Point center, Vec size, float degrees = 0);

    bool Overlaps(const Shape& other) const;
    // The upright rectangle around it.
    Rect GetBounds() const;
};
