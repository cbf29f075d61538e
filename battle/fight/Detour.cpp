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
    return Physics::FindColliders(Shape::MakeCircle(position + direction * lookAhead, radius - allowedOverlap),
                                  Obstacles);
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
    isClear =
        Physics::FindColliders(Shape::MakeCircle(position, radius + lookAhead + checkInterval), Obstacles).empty();
    return isClear;
}

Direction Detour::FindUnblockedDirection(Point position, Direction desiredDirection, float bodyRadius) {
    bool hadNoDetour = angleOffset == 0;
    angleOffset = std::max(0.f, angleOffset - angleStep);  // turns back towards the goal as soon as possible
    if (IsAreaClear(position, bodyRadius)) return desiredDirection.Rotated(side * angleOffset);
    for (; angleOffset <= maxAngle; angleOffset += angleStep) {
        auto obstacles = FindObstaclesAhead(position, desiredDirection.Rotated(side * angleOffset), bodyRadius);
        if (obstacles.empty()) return desiredDirection.Rotated(side * angleOffset);
        if (hadNoDetour && angleOffset == 0) side = GetShorterSide(position, desiredDirection, *obstacles.front());
    }
    side = -side;
    angleOffset = angleStep;
    return desiredDirection.Rotated(side * angleOffset);
}
