/*
 * Stores each shape as one, two or four corner points plus a radius, so that one distance test
 * covers circles, capsules and boxes. Overlaps() measures the gap between the bare corner shapes
 * and compares it with the sum of both radii. Two circles skip Box2D, because their centers are
 * enough.
 */
#include "engine/physics/Shape.h"

#include <box2d/b2_distance.h>

#include <algorithm>

Shape Shape::MakeCircle(Point center, float radius) { return {{center}, 1, radius}; }

Shape Shape::MakeBox(Point center, Vec size, float rotationDegrees) {
    Vec right = Vec{size.X / 2, 0}.Rotated(rotationDegrees), up = Vec{0, size.Y / 2}.Rotated(rotationDegrees);
    return {{center - right - up, center + right - up, center + right + up, center - right + up}, 4, 0};
}

Shape Shape::MakeCapsule(Point center, Vec size, float rotationDegrees) {
    // Half the shorter side becomes the radius. For size 1 x 2 without rotation, this is .5, and
    // the end points lie .5 from the center along Y.
    float radius = std::min(size.X, size.Y) / 2;
    Vec half = Vec{size.X / 2 - radius, size.Y / 2 - radius}.Rotated(rotationDegrees);
    return {{center - half, center + half}, 2, radius};
}

namespace {
// Creates a Box2D copy of a shape without its radius. The copy refers to `corners`, which this function fills.
b2DistanceProxy CreateProxy(const Shape& shape, b2Vec2 (&corners)[4]) {
    for (int i = 0; i < shape.CornerCount; i++) {
        Point corner = shape.Corners[size_t(i)];
        corners[i] = {corner.X, corner.Y};
    }
    b2DistanceProxy proxy;
    proxy.Set(corners, shape.CornerCount, 0);
    return proxy;
}

float GetDistanceWithoutRadius(const Shape& a, const Shape& b) {
    b2Vec2 cornersA[4], cornersB[4];
    b2DistanceInput input;
    input.proxyA = CreateProxy(a, cornersA);
    input.proxyB = CreateProxy(b, cornersB);
    input.transformA.SetIdentity();
    input.transformB.SetIdentity();
    input.useRadii = false;
    b2SimplexCache emptyCache;
    // An empty cache makes Box2D start without an earlier result.
    emptyCache.count = 0;
    b2DistanceOutput output;
    b2Distance(&output, &emptyCache, &input);
    return output.distance;
}
}  // namespace

bool Shape::Overlaps(const Shape& other) const {
    float radiusSum = Radius + other.Radius;
    bool areCircles = CornerCount == 1 && other.CornerCount == 1;
    if (areCircles) return SquaredDistance(Corners[0], other.Corners[0]) <= radiusSum * radiusSum;
    // The distance is 0 if the corner shapes intersect, so boxes with radius 0 overlap too.
    return GetDistanceWithoutRadius(*this, other) <= radiusSum;
}

Rect Shape::GetBounds() const {
    Point min = Corners[0], max = Corners[0];
    for (size_t i = 1; i < size_t(CornerCount); i++) {
        min = {std::min(min.X, Corners[i].X), std::min(min.Y, Corners[i].Y)};
        max = {std::max(max.X, Corners[i].X), std::max(max.Y, Corners[i].Y)};
    }
    // The negative inset grows the box: a single point with radius .5 gets bounds of 1 x 1.
    return Rect{min.X, min.Y, max.X - min.X, max.Y - min.Y}.Inset(-Radius);
}
