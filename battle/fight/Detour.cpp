#include "battle/fight/Detour.h"

#include <algorithm>

#include "battle/fight/Layers.h"
#include "engine/base/Time.h"

namespace {
constexpr float lookAhead = .25f;
constexpr float allowedOverlap = .02f;  // maximum overlap of a fighter and the obstacle along which it slides
constexpr float angleStep = 45, maxAngle = 135;
constexpr float checkInterval = .5f;  // validity of a check, in seconds and in units of distance

std::vector<Collider*> FindObstaclesAhead(Point position, Direction direction, float radius) {
    return Physics::FindColliders(Shape::Circle(position + direction * lookAhead, radius - allowedOverlap), Obstacles);
}

// Returns the side with the shorter way around an obstacle: 1 = left, -1 = right.
float GetShorterSide(Point position, Direction direction, const Collider& obstacle) {
    Vec left{-direction.Y(), direction.X()};
    return Dot(left, obstacle.Owner().WorldPosition() - position) > 0 ? -1 : 1;
}
}  // namespace

bool Detour::IsAreaClear(Point position, float radius) {
    bool isCached =
        Time::Now() < lastCheckTime + checkInterval && Distance(position, lastCheckPosition) < checkInterval;
    if (isCached) return isClear;
    lastCheckTime = Time::Now();
    lastCheckPosition = position;
    isClear = Physics::FindColliders(Shape::Circle(position, radius + lookAhead + checkInterval), Obstacles).empty();
    return isClear;
}

Direction Detour::FindDirection(Point position, Direction direction, float radius) {
    bool hadNoDetour = angleOffset == 0;
    angleOffset = std::max(0.f, angleOffset - angleStep);  // turns back towards the goal as soon as possible
    if (IsAreaClear(position, radius)) return direction.Rotated(side * angleOffset);
    for (; angleOffset <= maxAngle; angleOffset += angleStep) {
        auto obstacles = FindObstaclesAhead(position, direction.Rotated(side * angleOffset), radius);
        if (obstacles.empty()) return direction.Rotated(side * angleOffset);
        if (hadNoDetour && angleOffset == 0) side = GetShorterSide(position, direction, *obstacles.front());
    }
    side = -side;
    angleOffset = angleStep;
    return direction.Rotated(side * angleOffset);
}
