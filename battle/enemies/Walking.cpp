// How an enemy comes to the hero: around what stands in the way, and leaving its neighbours room.
#include <cmath>
#include <numbers>

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Places.h"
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

Point Enemy::Prey() const {
    Hero* prey = BattleRules::S().PreyOf(*this);
    return prey ? prey->Position() : target;
}

void Enemy::JoinHeavy() {
    std::erase_if(heavy, [](const Ref<Enemy>& one) { return !one || one->IsDead(); });
    heavy.push_back(this);
}

// However many push from behind, nobody stands on top of the hero. They press against him, and that hurts.
void Enemy::GiveWay() {
    constexpr float ofTheHero = .25f;  // the rest of him is in its touch
    Vec off = Position() - target;
    float room = touch ? std::min(touch->Radius + ofTheHero, RangeAttack - reachToSpare) : 0;
    float closer = room - off.Length();
    if (!CanAct() || !clHit->IsActive() || closer <= 0) return;
    if (off.Length() < .01f) off.X = LooksRight() ? -1 : 1;
    Owner().Position += Direction(off) * std::min(closer, giveWaySpeed * Time::Delta());
}

void Enemy::Approach() {
    if (CatchUp()) return;
    bool isHeldUp = Dot(Position() - steppedFrom, lastStep) < lastStep.SquaredLength() / 2;
    eagerness = std::clamp(eagerness + (isHeldUp ? -losesHeart : takesHeart), leastEagerness, 1.f);
    steppedFrom = Position();
    bool isNext = DistanceToTarget() < RangeAttack + pressesOn;  // or a ring of them could hold each other off
    WalkTo(target, isNext ? 1 : eagerness);
    lastStep = Position() - steppedFrom;
    SetStatus(HumanStatus::Move);
}

bool Enemy::CatchUp() {
    Player* player = Player::S();
    bool small = BattleRules::S().SmallField;
    float behind = small ? Tuning().RadiusTeleportEnemyPvp : Tuning().RadiusTeleportEnemy;
    if (!player || !MayTelePort() || Distance(Position(), player->Position()) <= behind) return false;
    TelePort(FreePlaceAround(player->Position(), LandingDistance()));
    return true;
}

Vec Enemy::LandingDistance() const {
    return BattleRules::S().SmallField ? Tuning().RadiusSpawnEnemyPvp : Tuning().RadiusSpawnEnemyWhenTeleport;
}

bool Enemy::IsBeside(float near, float degrees) const {
    Vec off = target - Position();
    if (off.Length() <= near) return true;
    return Vec{std::abs(off.X), std::abs(off.Y)}.AngleDegrees() <= degrees;
}

void Enemy::FaceTarget() {
    if (CanAct()) LookTo(target.X - Position().X);
}

void Enemy::TurnToTarget() {
    FaceTarget();
    if (rotate) rotate->Rotation = (target - Position()).AngleDegrees();
}

Direction Enemy::WayAround(Vec toGoal) {
    Direction way(toGoal);
    for (const Enemy* other : heavy)
        if (other && other != this && other->Girth() > 0)
            way = Past(*other, Girth() + other->Girth(), Position(), way * toGoal.Length());
    return detour.Around(Position(), way, Girth());
}

float Enemy::WalkTo(Point goal, float pace) {
    if (!CanAct()) return 0;
    Vec off = goal - Position();
    Direction way(off);
    float step = std::min(pace * SpeedMove * Time::Delta(), off.Length());
    bool isAlmostThere = goal == target && off.Length() < RangeAttack + pressesOn;
    if (Girth() > 0 && !isAlmostThere) way = WayAround(off);
    Owner().Position += way * step;
    if (std::abs(way.X()) > .1f) LookTo(way.X());  // straight above somebody it would flicker
    return step;
}
