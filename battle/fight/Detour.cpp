#include "battle/fight/Detour.h"

#include <algorithm>

#include "battle/fight/Layers.h"
#include "engine/base/Time.h"

namespace {
constexpr float lookAhead = .25f;
constexpr float allowedOverlap = .02f;  // maximum overlap of a fighter and the obstacle along which it slides
constexpr float angleStep = 45, maxAngle = 135;
constexpr float cacheDuration = .5f;  // seconds
constexpr float cacheRadius = .5f;    // distance that a fighter can walk before the cached result expires

// Returns nullptr if the way is free.
const Collider* FindObstacleAhead(Point position, Direction direction, float bodyRadius) {
    Shape bodyAhead = Shape::MakeCircle(position + direction * lookAhead, bodyRadius - allowedOverlap);
    std::vector<Collider*> obstacles = Physics::FindColliders(bodyAhead, Obstacles);
    return obstacles.empty() ? nullptr : obstacles.front();
}

// Returns the side with the shorter way around an obstacle: 1 = left, -1 = right.
float GetShorterSide(Point position, Direction direction, const Collider& obstacle) {
    Vec left{-direction.Y(), direction.X()};
    bool isObstacleOnLeft = Dot(left, obstacle.Owner().WorldPosition() - position) > 0;
    return isObstacleOnLeft ? -1 : 1;
}
}  // namespace

bool Detour::IsAreaClear(Point position, float bodyRadius) {
    bool isCacheValid =
        Time::Now() < lastCheckTime + cacheDuration && Distance(position, lastCheckPosition) < cacheRadius;
    if (!isCacheValid) {
        Shape surroundings = Shape::MakeCircle(position, bodyRadius + lookAhead + cacheRadius);
        isClear = Physics::FindColliders(surroundings, Obstacles).empty();
        lastCheckTime = Time::Now();
        lastCheckPosition = position;
    }
    return isClear;
}

Direction Detour::UpdateDirection(Point position, Direction desiredDirection, float bodyRadius) {
    const bool canChooseSide = angleOffset == 0;           // a detour stays on its side until it ends
    angleOffset = std::max(0.f, angleOffset - angleStep);  // turns back towards the goal as soon as possible
    if (!IsAreaClear(position, bodyRadius)) TurnUntilUnblocked(position, desiredDirection, bodyRadius, canChooseSide);
    return GetDetourDirection(desiredDirection);
}

void Detour::TurnUntilUnblocked(Point position, Direction desiredDirection, float bodyRadius, bool isNewDetour) {
    while (angleOffset <= maxAngle) {
        const Collider* obstacle = FindObstacleAhead(position, GetDetourDirection(desiredDirection), bodyRadius);
        if (!obstacle) return;
        const bool startsDetour = isNewDetour && angleOffset == 0;
        if (startsDetour) side = GetShorterSide(position, desiredDirection, *obstacle);
        angleOffset += angleStep;
    }
    TryOtherSideOfObstacle();
}

void Detour::TryOtherSideOfObstacle() {
    side = -side;
    angleOffset = angleStep;
}
