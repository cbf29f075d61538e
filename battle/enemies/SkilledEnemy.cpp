#include "battle/enemies/SkilledEnemy.h"

#include "battle/enemies/AlertSkill.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "framework/GeometryExtension.h"

COMPONENT(SkilledEnemy, Enemy)

void SkilledEnemy::Set() {
    collisionStrike = {};
    StartFirstCooldowns();
    Enemy::Set();
}

void SkilledEnemy::StartFirstCooldowns() {
    for (Skill& skill : Skills) skill.StartFirstCooldowns();
}

void SkilledEnemy::ChooseAction() {
    if (TeleportIfLeftBehind()) return;  // or he would do it where nobody is
    for (int i = int(Skills.size()); i-- > 0;) {
        bool isStrike = Skills[i].Cooldown > 0;  // others change him once
        if (Skills[i].IsReady() && !(isStrike && HasJustAttacked())) return UseSkill(i);
    }
    Enemy::ChooseAction();
}

Routine SkilledEnemy::PerformSkill(int i) {
    AimAtTarget();
    Skills[i].StartCooldown(Skills[i].Cooldown);
    co_await Skills[i].Action();
    if (Skills[i].CooldownStartsAtEnd) Skills[i].StartCooldown(Skills[i].Cooldown);
}

Routine SkilledEnemy::Leap(LeapParams params) {
    auto up = sa->Play(params.JumpAnimation);
    co_await up.WaitForEvent("attack");
    SetTangible(false);
    Point onto = GetTargetPosition();
    Hold marker;
    if (params.Marker) marker = Pool::ReleaseWithHold(SpawnMarker(*params.Marker, onto, params.Size));
    co_await up;
    Tween flight = MoveToWorld(Owner(), onto, {.Seconds = params.AirTime, .Curve = Ease::InOutSine});
    Hold falls([flight] { flight.Stop(); });  // wherever it dies
    co_await Seconds(params.AirTime);

    SetTangible(true);
    auto down = sa->Play(params.LandAnimation);
    co_await down.WaitForEvent("attack");
    marker.Release();
    TriggerBlast(params.Blast, onto, params.DamageFactor, params.Size);
    if (Camera* camera = Camera::S()) camera->Shake(.3f, .4f);
    co_await down;
}

Routine SkilledEnemy::AimAndWarn(AimParams params) {
    sa->Play(params.Animation, true);
    Object& from = params.Origin ? *params.Origin : Owner();
    auto& strip = *Pool::Spawn<AlertSkill>(*params.Strip, World::GetScene());
    Hold shown = Pool::ReleaseWithHold(strip.Owner());
    strip.FollowTarget(*this, from, params.WidthFactor);
    for (float left = params.AimDuration; left > 0; co_await NextStep()) {
        if (!CanAct()) continue;
        left -= Time::Delta();
        FaceTarget();
    }
    strip.LockDirection();
    lastDirection = Direction::FromDegrees(strip.Owner().Rotation);
    co_await Seconds(params.LockDuration);
    co_await Until([this] { return CanAct(); });  // in ice he goes on warning
}

Routine SkilledEnemy::Charge(ChargeParams params) {
    params.Aim.WidthFactor = 2 * touch->Radius;
    if (params.Aim.Strip) co_await AimAndWarn(params.Aim);
    else lastDirection = Direction(GetTargetPosition() - Position());
    FaceTowards(lastDirection.X());
    sa->Play(params.RunAnimation, true);
    if (puff) puff->Play();
    Hold dust = trail ? ShowWhileHeld(*trail) : Hold();
    HasHitWall = false;
    Strike blow;
    InitStrike(blow, params.DamageFactor);
    std::vector<Collider*> struck;
    bool isBoss = Entity->Rarity == MonsterRarity::Boss;
    Vec speed = (isBoss ? GeometryExtension::MaxNormalized(lastDirection) : Vec(lastDirection)) * params.Speed;
    for (float left = params.Duration; left > 0 && !HasHitWall; co_await NextStep()) {
        if (!CanAct()) continue;
        left -= Time::Delta();
        Owner().Position += speed * Time::Delta();
        StrikeNewTargets(blow, struck);
        HasHitWall = HitsObstacle(params.BreaksProps ? &blow : nullptr);
    }
    if (isBoss) collisionStrike = blow;
    dust.Release();
    if (!params.EndAnimation.empty()) co_await sa->Play(params.EndAnimation);
}

void SkilledEnemy::StrikeNewTargets(const Strike& strike, std::vector<Collider*>& struckTargets) {
    for (Collider* c : FindAttackTargets(Shape::Circle(Position(), touch->Radius), this, touch->Sees, touch->Only)) {
        if (std::ranges::find(struckTargets, c) != struckTargets.end()) continue;
        struckTargets.push_back(c);
        strike.ApplyTo(*c, Position());
    }
}

// It feels ahead with a circle a little narrower than itself: a wall at its side or behind it is not in its way.
bool SkilledEnemy::HitsObstacle(const Strike* breakingStrike) {
    constexpr float ahead = .4f, narrower = .8f;
    auto met =
        Physics::FindColliders(Shape::Circle(Position() + lastDirection * ahead, touch->Radius * narrower), Obstacles);
    for (Collider* c : met) {
        auto* prop = breakingStrike && c->IsActive() ? c->Owner().FindInParents<IBreak>() : nullptr;
        if (prop) prop->OnBreak(breakingStrike->Damage);
    }
    return !met.empty();
}

void SkilledEnemy::SummonEnemies(std::vector<int> enemyIds, int count, Vec distanceRange, int maxAlive) {
    Factory* factory = Factory::S();
    if (!BattleRules::S().AllowsSummoning) return;
    for (count = std::min(count, maxAlive - CountSummoned()); factory && count > 0; count--) {
        Point where = GetFreePositionAround(Position(), distanceRange);
        if (Enemy* one = factory->SpawnEnemy(MathExtension::Random(enemyIds), where, HpBonus, DmgBonus))
            summonedEnemies.push_back(one);
    }
}

int SkilledEnemy::CountSummoned() {
    std::erase_if(summonedEnemies, [](auto& enemy) { return !enemy || enemy->IsDead(); });
    return int(summonedEnemies.size());
}

void SkilledEnemy::DespawnSummoned() {
    for (auto& enemy : std::exchange(summonedEnemies, {}))
        if (enemy) enemy->Despawn();
}
