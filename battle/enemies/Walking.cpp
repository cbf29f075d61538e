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
constexpr float directPathMargin = .3f;   // enemies this close to their attack range walk straight ahead

std::vector<Ref<Enemy>> heavyEnemies;

// Returns the direction to a goal. If another enemy is in the way, the direction passes that enemy at `minDistance` on
// the shorter side.
Direction GetDirectionAround(const Enemy& other, float minDistance, Point position, Vec goalOffset) {
    const Direction straight(goalOffset);
    const Vec otherOffset = other.Position() - position;
    const float distanceToLeft = otherOffset.Y * straight.X() - otherOffset.X * straight.Y();  // negative = right
    const bool isAhead = Dot(otherOffset, straight) > 0;
    const bool isBeforeGoal = otherOffset.SquaredLength() < goalOffset.SquaredLength();
    const bool isInTheWay = isAhead && isBeforeGoal && std::abs(distanceToLeft) < minDistance;
    if (!isInTheWay) return straight;

    const float sine = std::min(1.f, minDistance / otherOffset.Length());
    const float angleOffset = std::asin(sine) * 180 / std::numbers::pi_v<float>;
    const bool passesOnRight = distanceToLeft > 0;
    return Direction(otherOffset).Rotated(passesOnRight ? -angleOffset : angleOffset);
}
}  // namespace

Point Enemy::GetHeroPosition() const {
    const Hero* hero = BattleRules::GetCurrent().FindTargetHero(*this);
    return hero ? hero->Position() : target;
}

void Enemy::RegisterAsObstacle() {
    std::erase_if(heavyEnemies, [](const Ref<Enemy>& enemy) { return !enemy || enemy->IsDead(); });
    heavyEnemies.push_back(this);
}

// Moves the enemy away from the hero if a crowd has pushed it too close.
void Enemy::StepBackFromHero() {
    Vec offsetFromHero = Position() - target;
    const float missingDistance = GetMinDistanceToHero() - offsetFromHero.Length();
    if (!CanAct() || !clHit->IsActive() || missingDistance <= 0) return;
    constexpr float tinyDistance = .01f;
    const bool isAtSamePosition = offsetFromHero.Length() < tinyDistance;
    if (isAtSamePosition) offsetFromHero.X = IsFacingRight() ? -1 : 1;
    const Direction awayFromHero(offsetFromHero);
    Owner().Position += awayFromHero * std::min(missingDistance, stepBackSpeed * Time::Delta());
}

float Enemy::GetMinDistanceToHero() const {
    constexpr float heroCoreRadius = .25f;  // smaller than the hero, so that the enemy still touches it
    return touch ? std::min(touch->Radius + heroCoreRadius, RangeAttack - attackRangeMargin) : 0;
}

void Enemy::ApproachTarget() {
    if (TeleportIfFarFromPlayer()) return;
    UpdateCrowdSpeedFactor();
    // Enemies walk at full speed close to the target. Otherwise, a ring of enemies could block itself just out of
    // range.
    const bool isAlmostInRange = GetDistanceToTarget() < RangeAttack + directPathMargin;
    const float speedFactor = isAlmostInRange ? 1 : crowdSpeedFactor;
    lastStepOrigin = Position();
    StepTowards(target, speedFactor);
    lastStep = Position() - lastStepOrigin;
    SetStatus(HumanStatus::Move);
}

// Slows the enemy down if other enemies have blocked more than half of its last step.
void Enemy::UpdateCrowdSpeedFactor() {
    constexpr float minFactor = .03f;                 // in a dense crowd
    constexpr float decrease = .1f, increase = .02f;  // change in each update
    const Vec actualStep = Position() - lastStepOrigin;
    const bool wasBlocked = Dot(actualStep, lastStep) < lastStep.SquaredLength() / 2;
    const float change = wasBlocked ? -decrease : increase;
    crowdSpeedFactor = std::clamp(crowdSpeedFactor + change, minFactor, 1.f);
}

bool Enemy::TeleportIfFarFromPlayer() {
    const Player* player = Player::S();
    if (!player || !CanTeleport()) return false;
    const bool hasSmallField = BattleRules::GetCurrent().HasSmallBattlefield;
    const float maxDistance = hasSmallField ? Tuning().RadiusTeleportEnemyPvp : Tuning().RadiusTeleportEnemy;
    if (Distance(Position(), player->Position()) <= maxDistance) return false;
    TelePort(GetFreePositionAround(player->Position(), GetTeleportDistanceRange()));
    return true;
}

Vec Enemy::GetTeleportDistanceRange() const {
    return BattleRules::GetCurrent().HasSmallBattlefield ? Tuning().RadiusSpawnEnemyPvp
                                                         : Tuning().RadiusSpawnEnemyWhenTeleport;
}

bool Enemy::IsNearTarget(float maxDistance, float maxAngle) const {
    const Vec offset = target - Position();
    if (offset.Length() <= maxDistance) return true;
    const float angleFromHorizontal = Vec{std::abs(offset.X), std::abs(offset.Y)}.AngleDegrees();
    return angleFromHorizontal <= maxAngle;
}

void Enemy::FaceTarget() {
    if (CanAct()) FaceTowards(target.X - Position().X);
}

void Enemy::AimAtTarget() {
    FaceTarget();
    if (rotate) rotate->Rotation = (target - Position()).AngleDegrees();
}

Direction Enemy::FindDirectionAroundEnemies(Vec goalOffset) {
    Direction direction(goalOffset);
    for (const Enemy* other : heavyEnemies) {
        const bool isObstacle = other && other != this && other->GetBodyRadius() > 0;
        if (!isObstacle) continue;
        const float minDistance = GetBodyRadius() + other->GetBodyRadius();
        direction = GetDirectionAround(*other, minDistance, Position(), direction * goalOffset.Length());
    }
    return detour.FindUnblockedDirection(Position(), direction, GetBodyRadius());
}

float Enemy::StepTowards(Point position, float speedFactor) {
    if (!CanAct()) return 0;
    const Vec offset = position - Position();
    const float stepLength = std::min(speedFactor * SpeedMove * Time::Delta(), offset.Length());
    const bool isAlmostInRange = position == target && offset.Length() < RangeAttack + directPathMargin;
    const bool canBeBlocked = GetBodyRadius() > 0;
    const bool walksStraight = isAlmostInRange || !canBeBlocked;
    const Direction direction = walksStraight ? Direction(offset) : FindDirectionAroundEnemies(offset);
    Owner().Position += direction * stepLength;
    FaceWalkingDirection(direction);
    return stepLength;
}

// Keeps the facing direction while the enemy walks almost vertically, because the enemy would otherwise flicker.
void Enemy::FaceWalkingDirection(Direction direction) {
    constexpr float minHorizontalShare = .1f;
    const bool isAlmostVertical = std::abs(direction.X()) <= minHorizontalShare;
    if (!isAlmostVertical) FaceTowards(direction.X());
}
