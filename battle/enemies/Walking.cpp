// How an enemy walks to its target. ApproachTarget() takes one step in each update. Avoidance.cpp leads the enemy
// around elites and bosses, Detour.cpp around obstacles, and Teleporting.cpp moves enemies that were left behind.
#include "battle/enemies/Enemy.h"
#include "engine/base/Time.h"

void Enemy::ApproachTarget() {
    if (IsTooFarFromPlayer()) TeleportCloseToPlayer();
    else WalkToTarget();
}

// The enemy walks more slowly in a crowd, but at full speed close to its target. Otherwise, the enemies around the
// target could block each other before they can attack.
void Enemy::WalkToTarget() {
    UpdateSlowdownInCrowd();
    const Point stepStart = Position();
    StepTowards(targetPosition, IsNearAttackRange() ? 1 : crowdSpeedFactor);
    // After this step, collisions can push the enemy back. The next call compares its position with these values.
    lastStepStart = stepStart;
    lastIntendedStep = Position() - stepStart;
    SetStatus(HumanStatus::Move);
}

bool Enemy::IsNearAttackRange() const {
    constexpr float margin = .3f;
    return GetDistanceToTarget() < RangeAttack + margin;
}

// Slows the enemy down if other enemies have blocked more than half of its last step. Otherwise, the enemy slowly
// returns to its full speed.
void Enemy::UpdateSlowdownInCrowd() {
    constexpr float minFactor = .03f;                 // in a dense crowd
    constexpr float decrease = .1f, increase = .02f;  // in each simulation step
    const Vec actualStep = Position() - lastStepStart;
    const bool wasBlocked = Dot(actualStep, lastIntendedStep) < lastIntendedStep.SquaredLength() / 2;
    const float change = wasBlocked ? -decrease : increase;
    crowdSpeedFactor = std::clamp(crowdSpeedFactor + change, minFactor, 1.f);
}

// Returns the direction in which the enemy should walk to reach a goal. It leads around elites, bosses and obstacles.
Direction Enemy::GetWalkingDirection(Vec offsetToGoal) {
    const Direction directionAroundEnemies = GetDirectionAroundLargeEnemies(offsetToGoal);
    return detour.UpdateDirection(Position(), directionAroundEnemies, GetBodyRadius());
}

// Returns the length of the step, which skills use to limit how far the enemy walks.
float Enemy::StepTowards(Point position, float speedFactor) {
    if (!CanAct()) return 0;
    const Vec offset = position - Position();
    const float stepLength = std::min(speedFactor * SpeedMove * Time::Delta(), offset.Length());
    const Direction direction = CanWalkStraightTo(position) ? Direction(offset) : GetWalkingDirection(offset);
    Owner().Position += direction * stepLength;
    FaceWalkingDirection(direction);
    return stepLength;
}

// Enemies without a body always walk straight, because obstacles do not stop them. Other enemies walk straight only
// when they are close to their target, so that a detour cannot keep them from attacking.
bool Enemy::CanWalkStraightTo(Point position) const {
    const bool hasBody = GetBodyRadius() > 0;
    const bool isTarget = position == targetPosition;
    return !hasBody || (isTarget && IsNearAttackRange());
}

// Keeps the facing direction while the enemy walks almost vertically, because the enemy would otherwise flicker.
void Enemy::FaceWalkingDirection(Direction direction) {
    constexpr float minHorizontalShare = .1f;
    const bool isAlmostVertical = std::abs(direction.X()) <= minHorizontalShare;
    if (!isAlmostVertical) FaceTowards(direction.X());
}

float Enemy::GetMinDistanceToTarget() const {
    constexpr float heroCoreRadius = .25f;    // smaller than the hero, so that the enemy still touches it
    constexpr float attackRangeMargin = .1f;  // an enemy that steps back stays this far inside its attack range
    return touch ? std::min(touch->Radius + heroCoreRadius, RangeAttack - attackRangeMargin) : 0;
}

// Moves the enemy away from its target if a crowd has pushed it too close.
void Enemy::StepBackFromTarget() {
    constexpr float speed = 3, tinyDistance = .01f;
    Vec offsetFromTarget = Position() - targetPosition;
    const float missingDistance = GetMinDistanceToTarget() - offsetFromTarget.Length();
    const bool isHiddenOrInAir = !IsWithinReachOfAttacks();
    if (!CanAct() || isHiddenOrInAir || missingDistance <= 0) return;
    const bool isAtSamePosition = offsetFromTarget.Length() < tinyDistance;
    if (isAtSamePosition) offsetFromTarget.X = IsFacingRight() ? -1 : 1;
    const Direction awayFromTarget(offsetFromTarget);
    Owner().Position += awayFromTarget * std::min(missingDistance, speed * Time::Delta());
}
