// How an enemy comes to the hero: around what stands in the way, and leaving its neighbours room.
#include <cmath>
#include <numbers>

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "save/Tuning.h"

namespace {
constexpr float leastEagerness = .03f;                // of who stands in the thick of a crowd
constexpr float losesHeart = .1f, takesHeart = .02f;  // with each step: it gives in soon, and hesitates to try again
constexpr float giveWaySpeed = 3;
constexpr float reachToSpare = .1f;  // that far within its own range it stays
constexpr float pressesOn = .3f;     // so little out of reach it takes no way round

std::vector<Ref<Enemy>> heavy;

// The way to a goal past whoever stands before it, by the side that is nearer.
Direction Past(const Enemy& other, float apart, Point from, Vec toGoal) {
    Direction way(toGoal);
    Vec there = other.Position() - from;
    float aside = there.Y * way.X() - there.X * way.Y();  // he stands to the left, or less than 0: to the right
    bool isBetween = Dot(there, way) > 0 && there.SquaredLength() < toGoal.SquaredLength();
    if (!isBetween || std::abs(aside) >= apart) return way;
    float off = std::asin(std::min(1.f, apart / there.Length())) * 180 / std::numbers::pi_v<float>;
    return Direction(there).Rotated(aside > 0 ? -off : off);
}
}  // namespace

Point Enemy::GetHeroPosition() const {
    Hero* prey = BattleRules::S().FindTargetHero(*this);
    return prey ? prey->Position() : target;
}

void Enemy::AddToHeavyEnemies() {
    std::erase_if(heavy, [](const Ref<Enemy>& one) { return !one || one->IsDead(); });
    heavy.push_back(this);
}

// However many push from behind, nobody stands on top of the hero. They press against him, and that hurts.
void Enemy::StepBackFromHero() {
    constexpr float ofTheHero = .25f;  // the rest of him is in its touch
    Vec off = Position() - target;
    float room = touch ? std::min(touch->Radius + ofTheHero, RangeAttack - reachToSpare) : 0;
    float closer = room - off.Length();
    if (!CanAct() || !clHit->IsActive() || closer <= 0) return;
    if (off.Length() < .01f) off.X = IsFacingRight() ? -1 : 1;
    Owner().Position += Direction(off) * std::min(closer, giveWaySpeed * Time::Delta());
}

void Enemy::ApproachTarget() {
    if (TeleportIfLeftBehind()) return;
    bool isHeldUp = Dot(Position() - lastStepOrigin, lastStep) < lastStep.SquaredLength() / 2;
    pushFactor = std::clamp(pushFactor + (isHeldUp ? -losesHeart : takesHeart), leastEagerness, 1.f);
    lastStepOrigin = Position();
    bool isNext = GetDistanceToTarget() < RangeAttack + pressesOn;  // or a ring of them could hold each other off
    StepTowards(target, isNext ? 1 : pushFactor);
    lastStep = Position() - lastStepOrigin;
    SetStatus(HumanStatus::Move);
}

bool Enemy::TeleportIfLeftBehind() {
    Player* player = Player::S();
    bool small = BattleRules::S().HasSmallField;
    float behind = small ? Tuning().RadiusTeleportEnemyPvp : Tuning().RadiusTeleportEnemy;
    if (!player || !CanTeleport() || Distance(Position(), player->Position()) <= behind) return false;
    TelePort(GetFreePositionAround(player->Position(), GetTeleportDistance()));
    return true;
}

Vec Enemy::GetTeleportDistance() const {
    return BattleRules::S().HasSmallField ? Tuning().RadiusSpawnEnemyPvp : Tuning().RadiusSpawnEnemyWhenTeleport;
}

bool Enemy::IsNearTarget(float maxDistance, float maxAngle) const {
    Vec off = target - Position();
    if (off.Length() <= maxDistance) return true;
    return Vec{std::abs(off.X), std::abs(off.Y)}.AngleDegrees() <= maxAngle;
}

void Enemy::FaceTarget() {
    if (CanAct()) FaceTowards(target.X - Position().X);
}

void Enemy::AimAtTarget() {
    FaceTarget();
    if (rotate) rotate->Rotation = (target - Position()).AngleDegrees();
}

Direction Enemy::FindWayAroundEnemies(Vec goalOffset) {
    Direction way(goalOffset);
    for (const Enemy* other : heavy)
        if (other && other != this && other->GetBodyRadius() > 0)
            way = Past(*other, GetBodyRadius() + other->GetBodyRadius(), Position(), way * goalOffset.Length());
    return detour.FindDirection(Position(), way, GetBodyRadius());
}

float Enemy::StepTowards(Point position, float speedFactor) {
    if (!CanAct()) return 0;
    Vec off = position - Position();
    Direction way(off);
    float step = std::min(speedFactor * SpeedMove * Time::Delta(), off.Length());
    bool isAlmostThere = position == target && off.Length() < RangeAttack + pressesOn;
    if (GetBodyRadius() > 0 && !isAlmostThere) way = FindWayAroundEnemies(off);
    Owner().Position += way * step;
    if (std::abs(way.X()) > .1f) FaceTowards(way.X());  // straight above somebody it would flicker
    return step;
}
