// Enemies walk around elites and bosses. Ordinary enemies push each other aside instead.
#include <cmath>
#include <numbers>

#include "battle/enemies/Enemy.h"

namespace {
std::vector<Ref<Enemy>> elitesAndBosses;

// Returns the distance of an object from the straight line in this direction. It is positive if the object is on the
// left of the line, and negative if it is on the right.
float GetDistanceToTheLeft(Vec objectOffset, Direction straight) {
    return objectOffset.Y * straight.X() - objectOffset.X * straight.Y();
}

// Whether an object at `obstacleOffset` blocks the straight way to a goal. Both offsets are relative to the enemy that
// walks. `minDistance` is the distance that the enemy has to keep from the center of the obstacle.
bool IsInTheWay(Vec obstacleOffset, float minDistance, Vec goalOffset) {
    const Direction straight(goalOffset);
    const float sidewaysDistance = std::abs(GetDistanceToTheLeft(obstacleOffset, straight));
    const bool isAhead = Dot(obstacleOffset, straight) > 0;
    const bool isBeforeGoal = obstacleOffset.SquaredLength() < goalOffset.SquaredLength();
    return isAhead && isBeforeGoal && sidewaysDistance < minDistance;
}

// Returns the direction to a goal. If an obstacle is in the way, the direction passes the obstacle at `minDistance` on
// the shorter side. This is a tangent to the circle around the obstacle.
Direction GetDirectionAroundObstacle(Vec obstacleOffset, float minDistance, Vec goalOffset) {
    const Direction straight(goalOffset);
    if (!IsInTheWay(obstacleOffset, minDistance, goalOffset)) return straight;
    const float sineOfTangentAngle = std::min(1.f, minDistance / obstacleOffset.Length());
    const float tangentAngle = std::asin(sineOfTangentAngle) * 180 / std::numbers::pi_v<float>;
    const bool isObstacleOnLeft = GetDistanceToTheLeft(obstacleOffset, straight) > 0;
    return Direction(obstacleOffset).Rotated(isObstacleOnLeft ? -tangentAngle : tangentAngle);
}
}  // namespace

void Enemy::RegisterAsObstacle() {
    std::erase_if(elitesAndBosses, [](const Ref<Enemy>& enemy) { return !enemy || enemy->IsDead(); });
    elitesAndBosses.push_back(this);
}

// Returns the direction to a goal, changed so that it leads around elites and bosses. If several of them are in the
// way, the direction may still lead through the first ones. The enemy then avoids them in its next steps.
Direction Enemy::GetDirectionAroundLargeEnemies(Vec offsetToGoal) const {
    const float goalDistance = offsetToGoal.Length();
    Direction direction(offsetToGoal);
    for (const Enemy* other : elitesAndBosses) {
        const bool canBlock = other && other != this && other->GetBodyRadius() > 0;
        if (!canBlock) continue;
        const Vec otherOffset = other->Position() - Position();
        const float minDistance = GetBodyRadius() + other->GetBodyRadius();
        const Vec changedGoalOffset = direction * goalDistance;
        direction = GetDirectionAroundObstacle(otherOffset, minDistance, changedGoalOffset);
    }
    return direction;
}
