#include "battle/fight/Detour.h"

#include <algorithm>

#include "battle/fight/Layers.h"
#include "engine/base/Time.h"

namespace {
constexpr float ahead = .25f;
constexpr float grazes = .02f;  // so deep in an obstacle he still slides along it
constexpr float bend = 45, farthest = 135;
constexpr float looksEvery = .5f;  // units of his way, or seconds

std::vector<Collider*> Before(Point from, Direction way, float radius) {
    return Physics::FindColliders(Shape::Circle(from + way * ahead, radius - grazes), Obstacles);
}

// By the side that its middle does not lie on.
float ShorterSide(Point from, Direction way, const Collider& obstacle) {
    Vec left{-way.Y(), way.X()};
    return Dot(left, obstacle.Owner().WorldPosition() - from) > 0 ? -1 : 1;
}
}  // namespace

bool Detour::IsAreaClear(Point position, float radius) {
    bool isFresh = Time::Now() < lastCheckTime + looksEvery && Distance(position, lastCheckPosition) < looksEvery;
    if (isFresh) return isClear;
    lastCheckTime = Time::Now();
    lastCheckPosition = position;
    isClear = Physics::FindColliders(Shape::Circle(position, radius + ahead + looksEvery), Obstacles).empty();
    return isClear;
}

Direction Detour::FindDirection(Point position, Direction direction, float radius) {
    bool wasFree = angleOffset == 0;
    angleOffset = std::max(0.f, angleOffset - bend);  // back towards the goal, as soon as the edge allows it
    if (IsAreaClear(position, radius)) return direction.Rotated(side * angleOffset);
    for (; angleOffset <= farthest; angleOffset += bend) {
        auto found = Before(position, direction.Rotated(side * angleOffset), radius);
        if (found.empty()) return direction.Rotated(side * angleOffset);
        if (wasFree && angleOffset == 0) side = ShorterSide(position, direction, *found.front());
    }
    side = -side;
    angleOffset = bend;
    return direction.Rotated(side * angleOffset);
}
