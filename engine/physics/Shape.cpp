#include "engine/physics/Shape.h"

#include <box2d/b2_distance.h>

#include <algorithm>

Shape Shape::Circle(Point center, float radius) { return {{center}, 1, radius}; }

Shape Shape::Box(Point center, Vec size, float degrees) {
    Vec right = Vec{size.X / 2, 0}.Rotated(degrees), up = Vec{0, size.Y / 2}.Rotated(degrees);
    return {{center - right - up, center + right - up, center + right + up, center - right + up}, 4, 0};
}

Shape Shape::Capsule(Point center, Vec size, float degrees) {
    float radius = std::min(size.X, size.Y) / 2;
    Vec half = Vec{size.X / 2 - radius, size.Y / 2 - radius}.Rotated(degrees);
    return {{center - half, center + half}, 2, radius};
}

bool Shape::Overlaps(const Shape& other) const {
    float reach = Radius + other.Radius;
    if (Count == 1 && other.Count == 1) return SquaredDistance(Corners[0], other.Corners[0]) <= reach * reach;

    auto load = [](const Shape& from, b2Vec2* to, b2DistanceProxy& proxy) {
        for (int i = 0; i < from.Count; i++) to[i] = {from.Corners[size_t(i)].X, from.Corners[size_t(i)].Y};
        proxy.Set(to, from.Count, 0);
    };
    b2Vec2 corners[2][4];
    b2DistanceInput input;
    load(*this, corners[0], input.proxyA);
    load(other, corners[1], input.proxyB);
    input.transformA.SetIdentity();
    input.transformB.SetIdentity();
    input.useRadii = false;
    b2SimplexCache cache;
    cache.count = 0;
    b2DistanceOutput output;
    b2Distance(&output, &cache, &input);
    return output.distance <= reach;
}

Rect Shape::GetBounds() const {
    Point least = Corners[0], most = Corners[0];
    for (size_t i = 1; i < size_t(Count); i++) {
        least = {std::min(least.X, Corners[i].X), std::min(least.Y, Corners[i].Y)};
        most = {std::max(most.X, Corners[i].X), std::max(most.Y, Corners[i].Y)};
    }
    return Rect{least.X, least.Y, most.X - least.X, most.Y - least.Y}.Inset(-Radius);
}
