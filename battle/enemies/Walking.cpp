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
constexpr float minPushFactor = .03f;  // lowest speed in a dense crowd, as a share of the normal speed
constexpr float pushDecrease = .1f, pushIncrease = .02f;  // change of the push factor in each update
constexpr float stepBackSpeed = 3;
constexpr float attackRangeMargin = .1f;  // an enemy that steps back stays this far inside its attack range
constexpr float directPathMargin = .3f;   // enemies this close to their attack range walk straight ahead

std::vector<Ref<Enemy>> heavyEnemies;

// Returns the direction to a goal. If another enemy is in the way, the direction passes that enemy at `minDistance` on
// the shorter side.
Direction GetDirectionAround(const Enemy& other, float minDistance, Point position, Vec goalOffset) {
    Direction direction(goalOffset);
    Vec otherOffset = other.Position() - position;
    // Positive if the other enemy is on the left.
    float sideDistance = otherOffset.Y * direction.X() - otherOffset.X * direction.Y();
    bool isBetween = Dot(otherOffset, direction) > 0 && otherOffset.SquaredLength() < goalOffset.SquaredLength();
    if (!isBetween || std::abs(sideDistance) >= minDistance) return direction;
    float angleOffset = std::asin(std::min(1.f, minDistance / otherOffset.Length())) * 180 / std::numbers::pi_v<float>;
    return Direction(otherOffset).Rotated(sideDistance > 0 ? -angleOffset : angleOffset);
}
}  // namespace

Point Enemy::GetHeroPosition() const {
    Hero* hero = BattleRules::GetCurrent().FindTargetHero(*this);
    return hero ? hero->Position() : target;
}

void Enemy::RegisterAsObstacle() {
    std::erase_if(heavyEnemies, [](const Ref<Enemy>& enemy) { return !enemy || enemy->IsDead(); });
    heavyEnemies.push_back(this);
}

// Moves the enemy away from the hero if a crowd has pushed it too close.
void Enemy::StepBackFromHero() {
    constexpr float heroCoreRadius = .25f;  // smaller than the hero, so that the enemy still touches it
    Vec offset = Position() - target;
    float minDistance = touch ? std::min(touch->Radius + heroCoreRadius, RangeAttack - attackRangeMargin) : 0;
    float overlap = minDistance - offset.Length();
    if (!CanAct() || !clHit->IsActive() || overlap <= 0) return;
    if (offset.Length() < .01f) offset.X = IsFacingRight() ? -1 : 1;
    Owner().Position += Direction(offset) * std::min(overlap, stepBackSpeed * Time::Delta());
}

void Enemy::ApproachTarget() {
    if (TeleportIfFarFromPlayer()) return;
    bool isBlocked = Dot(Position() - lastStepOrigin, lastStep) < lastStep.SquaredLength() / 2;
    pushFactor = std::clamp(pushFactor + (isBlocked ? -pushDecrease : pushIncrease), minPushFactor, 1.f);
    lastStepOrigin = Position();
    // Enemies walk at full speed close to the target. Otherwise, a ring of enemies could block itself just out of
    // range.
    bool isAlmostInRange = GetDistanceToTarget() < RangeAttack + directPathMargin;
    StepTowards(target, isAlmostInRange ? 1 : pushFactor);
    lastStep = Position() - lastStepOrigin;
    SetStatus(HumanStatus::Move);
}

bool Enemy::TeleportIfFarFromPlayer() {
    Player* player = Player::S();
    bool hasSmallField = BattleRules::GetCurrent().HasSmallBattlefield;
    float maxDistance = hasSmallField ? Tuning().RadiusTeleportEnemyPvp : Tuning().RadiusTeleportEnemy;
    if (!player || !CanTeleport() || Distance(Position(), player->Position()) <= maxDistance) return false;
    TelePort(GetFreePositionAround(player->Position(), GetTeleportDistanceRange()));
    return true;
}

Vec Enemy::GetTeleportDistanceRange() const {
    return BattleRules::GetCurrent().HasSmallBattlefield ? Tuning().RadiusSpawnEnemyPvp
                                                         : Tuning().RadiusSpawnEnemyWhenTeleport;
}

bool Enemy::IsNearTarget(float maxDistance, float maxAngle) const {
    Vec offset = target - Position();
    if (offset.Length() <= maxDistance) return true;
    return Vec{std::abs(offset.X), std::abs(offset.Y)}.AngleDegrees() <= maxAngle;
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
    for (const Enemy* other : heavyEnemies)
        if (other && other != this && other->GetBodyRadius() > 0)
            direction = GetDirectionAround(*other, GetBodyRadius() + other->GetBodyRadius(), Position(),
                                           direction * goalOffset.Length());
    return detour.FindUnblockedDirection(Position(), direction, GetBodyRadius());
}

float Enemy::StepTowards(Point position, float speedFactor) {
    if (!CanAct()) return 0;
    Vec offset = position - Position();
    Direction direction(offset);
    float step = std::min(speedFactor * SpeedMove * Time::Delta(), offset.Length());
    bool isAlmostInRange = position == target && offset.Length() < RangeAttack + directPathMargin;
    if (GetBodyRadius() > 0 && !isAlmostInRange) direction = FindDirectionAroundEnemies(offset);
    Owner().Position += direction * step;
    // Keeps the facing direction while walking almost vertically, because the enemy would otherwise flicker.
    if (std::abs(direction.X()) > .1f) FaceTowards(direction.X());
    return step;
}
