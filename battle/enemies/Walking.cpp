// Movement of enemies: walks to the target, around obstacles and other enemies.
#include <cmath>
#include <numbers>

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "save/Tuning.h"

namespace {
constexpr float stepBackSpeed = 3;
constexpr float attackRangeMargin = .1f;  // an enemy that steps back stays this far inside its attack range

// Other enemies walk around elites and bosses, but push each other aside.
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

Point Enemy::GetHeroPosition() const {
    const Hero* hero = BattleRules::GetCurrent().FindHeroTargetedBy(*this);
    return hero ? hero->Position() : targetPosition;
}

void Enemy::RegisterAsObstacle() {
    std::erase_if(elitesAndBosses, [](const Ref<Enemy>& enemy) { return !enemy || enemy->IsDead(); });
    elitesAndBosses.push_back(this);
}

// Moves the enemy away from its target if a crowd has pushed it too close.
void Enemy::StepBackFromTarget() {
    Vec offsetFromTarget = Position() - targetPosition;
    const float missingDistance = GetMinDistanceToTarget() - offsetFromTarget.Length();
    const bool isHiddenOrInAir = !clHit->IsActive();
    if (!CanAct() || isHiddenOrInAir || missingDistance <= 0) return;
    constexpr float tinyDistance = .01f;
    const bool isAtSamePosition = offsetFromTarget.Length() < tinyDistance;
    if (isAtSamePosition) offsetFromTarget.X = IsFacingRight() ? -1 : 1;
    const Direction awayFromTarget(offsetFromTarget);
    Owner().Position += awayFromTarget * std::min(missingDistance, stepBackSpeed * Time::Delta());
}

float Enemy::GetMinDistanceToTarget() const {
    constexpr float heroCoreRadius = .25f;  // smaller than the hero, so that the enemy still touches it
    return touch ? std::min(touch->Radius + heroCoreRadius, RangeAttack - attackRangeMargin) : 0;
}

void Enemy::ApproachTarget() {
    if (IsTooFarFromPlayer()) TeleportCloseToPlayer();
    else WalkToTarget();
}

// The enemy walks more slowly in a crowd, but at full speed close to its target. Otherwise, the enemies around the
// target could block each other before they can attack.
void Enemy::WalkToTarget() {
    UpdateSlowdownInCrowd();
    const float speedFactor = IsNearAttackRange() ? 1 : crowdSpeedFactor;
    lastStepStart = Position();
    StepTowards(targetPosition, speedFactor);
    lastIntendedStep = Position() - lastStepStart;
    SetStatus(HumanStatus::Move);
}

bool Enemy::IsNearAttackRange() const {
    constexpr float margin = .3f;
    return GetDistanceToTarget() < RangeAttack + margin;
}

// Slows the enemy down if other enemies have blocked more than half of its last step.
void Enemy::UpdateSlowdownInCrowd() {
    constexpr float minFactor = .03f;                 // in a dense crowd
    constexpr float decrease = .1f, increase = .02f;  // change in each update
    const Vec actualStep = Position() - lastStepStart;
    const bool wasBlocked = Dot(actualStep, lastIntendedStep) < lastIntendedStep.SquaredLength() / 2;
    const float change = wasBlocked ? -decrease : increase;
    crowdSpeedFactor = std::clamp(crowdSpeedFactor + change, minFactor, 1.f);
}

bool Enemy::IsTooFarFromPlayer() const {
    const Player* player = GetPlayer();
    if (!player || !CanTeleport()) return false;
    const bool hasSmallField = BattleRules::GetCurrent().HasSmallBattlefield;
    const float maxDistance = hasSmallField ? Tuning().RadiusTeleportEnemyPvp : Tuning().RadiusTeleportEnemy;
    return Distance(Position(), player->Position()) > maxDistance;
}

void Enemy::TeleportCloseToPlayer() {
    const Player& player = *GetPlayer();
    TelePort(GetFreePositionAround(player.Position(), GetMinMaxTeleportDistance()));
}

Vec Enemy::GetMinMaxTeleportDistance() const {
    return BattleRules::GetCurrent().HasSmallBattlefield ? Tuning().RadiusSpawnEnemyPvp
                                                         : Tuning().RadiusSpawnEnemyWhenTeleport;
}

bool Enemy::IsTargetCloseOrAtSameHeight(float closeDistance, float maxAngle) const {
    const Vec offset = targetPosition - Position();
    if (offset.Length() <= closeDistance) return true;
    const float angleFromHorizontal = Vec{std::abs(offset.X), std::abs(offset.Y)}.AngleDegrees();
    return angleFromHorizontal <= maxAngle;
}

void Enemy::FaceTarget() {
    if (CanAct()) FaceTowards(targetPosition.X - Position().X);
}

void Enemy::AimAtTarget() {
    FaceTarget();
    if (rotate) rotate->Rotation = (targetPosition - Position()).AngleDegrees();
}

// Returns the direction in which the enemy should walk to reach a goal. It leads around elites, bosses and obstacles.
Direction Enemy::GetWalkingDirection(Vec offsetToGoal) {
    const Direction directionAroundEnemies = GetDirectionAroundLargeEnemies(offsetToGoal);
    return detour.UpdateDirection(Position(), directionAroundEnemies, GetBodyRadius());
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
