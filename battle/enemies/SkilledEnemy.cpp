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
    StartInitialCooldowns();
    Enemy::Set();
}

void SkilledEnemy::StartInitialCooldowns() {
    for (Skill& skill : Skills) skill.StartInitialCooldowns();
}

void SkilledEnemy::StartNextAction() {
    if (TeleportIfFarFromPlayer()) return;  // skills would have no effect far from the player
    for (int i = int(Skills.size()) - 1; i >= 0; i--) {
        // Skills without a cooldown, such as transformations, also start while the hero is immune.
        bool hasCooldown = Skills[i].Cooldown > 0;
        if (Skills[i].IsReady() && !(hasCooldown && HasJustAttacked())) return UseSkill(i);
    }
    Enemy::StartNextAction();
}

Routine SkilledEnemy::PerformSkill(int i) {
    AimAtTarget();
    Skills[i].StartCooldown(Skills[i].Cooldown);
    co_await Skills[i].Action();
    if (Skills[i].CooldownStartsAtEnd) Skills[i].StartCooldown(Skills[i].Cooldown);
}

Routine SkilledEnemy::Leap(LeapParams params) {
    auto jump = PlayAnimation(params.JumpAnimation);
    co_await jump.WaitForEvent("attack");
    SetAllCollidersEnabled(false);
    Point landingPosition = GetTargetPosition();
    Hold marker;
    if (params.Marker) marker = Pool::KeepSpawned(SpawnMarker(*params.Marker, landingPosition, params.Size));
    co_await jump;
    Tween flight = MoveToWorld(Owner(), landingPosition, {.Seconds = params.AirTime, .Curve = Ease::InOutSine});
    Hold stopFlight([flight] { flight.Stop(); });  // also stops the movement if the enemy dies in the air
    co_await Seconds(params.AirTime);

    SetAllCollidersEnabled(true);
    auto landing = PlayAnimation(params.LandAnimation);
    co_await landing.WaitForEvent("attack");
    marker.Release();
    TriggerBlast(params.Blast, landingPosition, params.DamageFactor, params.Size);
    constexpr float shakeDistance = .3f, shakeDuration = .4f;
    if (Camera* camera = Camera::GetCurrent()) camera->Shake(shakeDistance, shakeDuration);
    co_await landing;
}

Routine SkilledEnemy::ShowAttackWarning(AimParams params) {
    LoopAnimation(params.Animation);
    Object& origin = params.Origin ? *params.Origin : Owner();
    auto& strip = *Pool::Spawn<AlertSkill>(*params.Strip, World::GetScene());
    Hold stripHold = Pool::KeepSpawned(strip.Owner());
    strip.TrackTargetOf(*this, origin, params.WidthFactor);
    float remainingTime = params.AimDuration;
    while (remainingTime > 0) {
        if (CanAct()) {
            remainingTime -= Time::Delta();
            FaceTarget();
        }
        co_await NextStep();
    }
    strip.LockDirection();
    lastDirection = Direction::FromDegrees(strip.Owner().Rotation);
    co_await Seconds(params.LockDuration);
    co_await Until([this] { return CanAct(); });  // keeps warning while frozen or stunned
}

Routine SkilledEnemy::Charge(ChargeParams params) {
    params.Aim.WidthFactor = 2 * touch->Radius;
    if (params.Aim.Strip) co_await ShowAttackWarning(params.Aim);
    else lastDirection = Direction(GetTargetPosition() - Position());
    FaceTowards(lastDirection.X());
    LoopAnimation(params.RunAnimation);
    if (puff) puff->Play();
    Hold trailHold = trail ? ShowTemporarily(*trail) : Hold();
    HasHitWall = false;
    Strike strike;
    InitStrike(strike, params.DamageFactor);
    std::vector<Collider*> struckTargets;
    bool isBoss = Entity->Rarity == MonsterRarity::Boss;
    Vec velocity = (isBoss ? GeometryExtension::MaxNormalized(lastDirection) : Vec(lastDirection)) * params.Speed;
    float remainingTime = params.Duration;
    while (remainingTime > 0 && !HasHitWall) {
        if (CanAct()) {
            remainingTime -= Time::Delta();
            Owner().Position += velocity * Time::Delta();
            StrikeNewTargets(strike, struckTargets);
            HasHitWall = CollideWithObstacles(params.BreaksProps ? &strike : nullptr);
        }
        co_await NextStep();
    }
    if (isBoss) collisionStrike = strike;
    trailHold.Release();
    if (!params.EndAnimation.empty()) co_await PlayAnimation(params.EndAnimation);
}

void SkilledEnemy::StrikeNewTargets(const Strike& strike, std::vector<Collider*>& struckTargets) {
    for (Collider* collider :
         FindAttackTargets(Shape::MakeCircle(Position(), touch->Radius), this, touch->Sees, touch->Only)) {
        if (std::ranges::find(struckTargets, collider) != struckTargets.end()) continue;
        struckTargets.push_back(collider);
        strike.ApplyTo(*collider, Position());
    }
}

// Checks a circle in front of the enemy. The circle is narrower than the body, so that walls beside the enemy do not
// count.
bool SkilledEnemy::CollideWithObstacles(const Strike* breakingStrike) {
    constexpr float lookAhead = .4f, radiusFactor = .8f;
    auto obstacles = Physics::FindColliders(
        Shape::MakeCircle(Position() + lastDirection * lookAhead, touch->Radius * radiusFactor), Obstacles);
    for (Collider* collider : obstacles) {
        auto* prop =
            breakingStrike && collider->IsActive() ? collider->Owner().FindComponentInParents<IBreak>() : nullptr;
        if (prop) prop->OnBreak(breakingStrike->Damage);
    }
    return !obstacles.empty();
}

void SkilledEnemy::SummonEnemies(std::vector<int> enemyIds, int count, Vec distanceRange, int maxAlive) {
    Factory* factory = Factory::GetCurrent();
    if (!factory || !BattleRules::GetCurrent().AllowsSummoning) return;
    int spawnCount = std::min(count, maxAlive - CountSummonedEnemies());
    for (int i = 0; i < spawnCount; i++) {
        Point position = GetFreePositionAround(Position(), distanceRange);
        if (Enemy* enemy = factory->SpawnEnemy(MathExtension::Random(enemyIds), position, HpBonus, DmgBonus))
            summonedEnemies.push_back(enemy);
    }
}

int SkilledEnemy::CountSummonedEnemies() {
    std::erase_if(summonedEnemies, [](auto& enemy) { return !enemy || enemy->IsDead(); });
    return int(summonedEnemies.size());
}

void SkilledEnemy::DespawnSummonedEnemies() {
    for (auto& enemy : std::exchange(summonedEnemies, {}))
        if (enemy) enemy->Despawn();
}
