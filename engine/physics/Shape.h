#pragma once
#include <array>

#include "engine/base/Geometry.h"

// A point, line or rectangle in the world, extended by a radius on all sides.
struct Shape {
    std::array<Point, 4> Corners;
    int CornerCount = 1;  // 1, 2 or 4
    float Radius = 0;

    static Shape MakeCircle(Point center, float radius);
    static Shape MakeBox(Point center, Vec size, float rotationDegrees = 0);
    // Returns a rectangle whose two shorter sides are semicircles.
    static Shape MakeCapsule(Point center, Vec size, float rotationDegrees = 0);

    bool Overlaps(const Shape& other) const;
    // Returns the axis-aligned bounding box.
    Rect GetBounds() const;
};
