#include "engine/physics/Shape.h"

#include <box2d/b2_distance.h>

#include <algorithm>

Shape Shape::MakeCircle(Point center, float radius) { return {{center}, 1, radius}; }

Shape Shape::MakeBox(Point center, Vec size, float rotationDegrees) {
    Vec right = Vec{size.X / 2, 0}.Rotated(rotationDegrees), up = Vec{0, size.Y / 2}.Rotated(rotationDegrees);
    return {{center - right - up, center + right - up, center + right + up, center - right + up}, 4, 0};
}

Shape Shape::MakeCapsule(Point center, Vec size, float rotationDegrees) {
    float radius = std::min(size.X, size.Y) / 2;
    Vec half = Vec{size.X / 2 - radius, size.Y / 2 - radius}.Rotated(rotationDegrees);
    return {{center - half, center + half}, 2, radius};
}

bool Shape::Overlaps(const Shape& other) const {
    float radiusSum = Radius + other.Radius;
    if (Count == 1 && other.Count == 1) return SquaredDistance(Corners[0], other.Corners[0]) <= radiusSum * radiusSum;

    auto setProxy = [](b2DistanceProxy& proxy, const Shape& shape, b2Vec2* corners) {
        for (int i = 0; i < shape.Count; i++) corners[i] = {shape.Corners[size_t(i)].X, shape.Corners[size_t(i)].Y};
        proxy.Set(corners, shape.Count, 0);
    };
    b2Vec2 cornersA[4], cornersB[4];  // the proxies point to these arrays
    b2DistanceInput input;
    setProxy(input.proxyA, *this, cornersA);
    setProxy(input.proxyB, other, cornersB);
    input.transformA.SetIdentity();
    input.transformB.SetIdentity();
    input.useRadii = false;
    b2SimplexCache cache;
    cache.count = 0;
    b2DistanceOutput output;
    b2Distance(&output, &cache, &input);
    return output.distance <= radiusSum;
}

Rect Shape::GetBounds() const {
    Point min = Corners[0], max = Corners[0];
    for (size_t i = 1; i < size_t(Count); i++) {
        min = {std::min(min.X, Corners[i].X), std::min(min.Y, Corners[i].Y)};
        max = {std::max(max.X, Corners[i].X), std::max(max.Y, Corners[i].Y)};
    }
    return Rect{min.X, min.Y, max.X - min.X, max.Y - min.Y}.Inset(-Radius);
}
