#include "battle/enemies/SkilledEnemy.h"

#include "battle/enemies/AlertSkill.h"
#include "battle/enemies/Warning.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "framework/GeometryExtension.h"

COMPONENT(SkilledEnemy, Enemy);

namespace {
void ShakeCamera() {
    constexpr float distance = .3f;  // units
    constexpr float duration = .4f;  // seconds
    if (Camera* camera = Camera::GetCurrent()) camera->Shake(distance, duration);
}
}  // namespace

void SkilledEnemy::Set() {
    touchStrike = {};
    StartInitialCooldowns();
    Enemy::Set();
}

void SkilledEnemy::StartInitialCooldowns() {
    for (Skill& skill : Skills) skill.StartInitialCooldowns();
}

void SkilledEnemy::StartNextAction() {
    // Skills would have no effect far from the player.
    if (IsTooFarFromPlayer()) TeleportCloseToPlayer();
    else if (Skill* skill = FindUsableSkill()) UseSkill(*skill);
    else Enemy::StartNextAction();
}

Skill* SkilledEnemy::FindUsableSkill() {
    for (Skill& skill : std::views::reverse(Skills))
        if (skill.IsReady() && !IsTooSoonAfterLastAttack(skill)) return &skill;
    return nullptr;
}

// Whether the hero could still be immune when the skill strikes. Skills without a cooldown, such as transformations, do
// not have to hit the hero.
bool SkilledEnemy::IsTooSoonAfterLastAttack(const Skill& skill) const {
    const bool hasCooldown = skill.Cooldown > 0;
    return hasCooldown && HasJustAttacked();
}

Routine SkilledEnemy::PerformSkill(Skill* skill) {
    AimAtTarget();
    skill->StartCooldown();
    if (skill->Action) co_await skill->Action();
    else co_await PlayAttackAnimation(skill->Animation, skill->OnStrike);
    if (skill->CooldownStartsAfterSkill) skill->StartCooldown();
}

Routine SkilledEnemy::Leap(LeapParams params) {
    constexpr float timeInAnimations = .6f;  // seconds from the take-off to the blast, without the time in the air
    constexpr const char *takeOffEvent = "attack", *impactEvent = "attack";
    auto jumpAnimation = PlayAnimation(params.JumpAnimation);
    co_await jumpAnimation.WaitForEvent(takeOffEvent);
    SetAllCollidersEnabled(false);
    const Point landingPosition = GetTargetPosition();
    ScopedHold marker = ShowMarker(params.Marker, landingPosition, params.Size, params.AirTime + timeInAnimations);
    co_await jumpAnimation;

    ScopedHold flightHold = StartFlightTo(landingPosition, params.AirTime);
    co_await Seconds(params.AirTime);
    SetHitCollidersEnabled(true);
    auto landAnimation = PlayAnimation(params.LandAnimation);
    co_await landAnimation.WaitForEvent(impactEvent);
    marker.Release();
    TriggerLandingBlast(params, landingPosition);
    // The blast strikes in the next step and makes heroes immune. If the enemy could touch them earlier, it would hurt
    // them twice.
    co_await NextStep();
    touch->SetEnabled(true);
    co_await landAnimation;
}

// Moves the enemy to `landingPosition`. The flight stops when the returned hold is released, for example when the enemy
// dies.
ScopedHold SkilledEnemy::StartFlightTo(Point landingPosition, float duration) {
    const Tween flight = MoveToWorld(Owner(), landingPosition, {.Seconds = duration, .Curve = Ease::InOutSine});
    return ScopedHold([flight] { flight.Stop(); });
}

void SkilledEnemy::TriggerLandingBlast(const LeapParams& params, Point position) {
    TriggerBlast(
        {.Area = params.Blast, .Position = position, .DamageFactor = params.DamageFactor, .Size = params.Size});
    ShakeCamera();
}

ScopedHold SkilledEnemy::ShowMarker(const Template* markerTemplate, Point position, float size, float duration) {
    if (!markerTemplate) return ScopedHold();
    Object& marker = SpawnMarker(*markerTemplate, position, size);
    Warning::FillUp(marker, duration);
    return Pool::KeepSpawned(marker);
}

Routine SkilledEnemy::AimWithWarning(AimParams params) {
    LoopAnimation(params.Animation);
    AlertSkill& warningStrip = SpawnWarningStrip(params);
    ScopedHold stripHold = Pool::KeepSpawned(warningStrip.Owner());
    co_await KeepFacingTarget(params.AimDuration);
    warningStrip.LockAimDirection(params.LockDuration);
    attackDirection = Direction::FromDegrees(warningStrip.Owner().Rotation);
    co_await Seconds(params.LockDuration);
    auto isNeitherFrozenNorStunned = [this] { return CanAct(); };
    co_await Until(isNeitherFrozenNorStunned);
}

// Spawns a strip that starts at the enemy and turns with its target.
AlertSkill& SkilledEnemy::SpawnWarningStrip(const AimParams& params) {
    Object& stripStart = params.Origin ? *params.Origin : Owner();
    auto& warningStrip = *Pool::Spawn<AlertSkill>(*params.WarningStrip, World::GetScene());
    warningStrip.PointAtTargetOf(*this, stripStart, params.StripWidth);
    return warningStrip;
}

// Faces the target for `duration` seconds, not counting the time while the enemy is frozen or stunned.
Routine SkilledEnemy::KeepFacingTarget(float duration) {
    float remainingTime = duration;
    while (remainingTime > 0) {
        if (CanAct()) {
            remainingTime -= Time::Delta();
            FaceTarget();
        }
        co_await NextStep();
    }
}

Routine SkilledEnemy::Charge(ChargeParams params) {
    co_await ChooseChargeDirection(params.Aim);
    FaceTowards(attackDirection.X());
    LoopAnimation(params.RunAnimation);
    co_await ChargeForward(params);
    if (!params.EndAnimation.empty()) co_await PlayAnimation(params.EndAnimation);
}

// Sets `attackDirection` to the direction of the target. If there is a warning strip, the enemy aims for a while first.
Routine SkilledEnemy::ChooseChargeDirection(AimParams params) {
    if (params.WarningStrip) {
        const float bodyWidth = 2 * touch->Radius;
        params.StripWidth = bodyWidth;
        co_await AimWithWarning(params);
    } else {
        attackDirection = Direction(GetTargetPosition() - Position());
    }
}

Routine SkilledEnemy::ChargeForward(ChargeParams params) {
    if (puff) puff->Play();
    ScopedHold freezeBlock = params.IsUnstoppable ? BlockFreezeAndStun() : ScopedHold();
    ScopedHold trailHold = trail ? ShowTemporarily(*trail) : ScopedHold();
    co_await RunForwardAndStrike(params);
}

// Makes the enemy run forward for `params.Duration` seconds, or until an obstacle blocks the way. The time in which the
// enemy is frozen or stunned does not count.
Routine SkilledEnemy::RunForwardAndStrike(ChargeParams params) {
    const Strike strike = CreateStrike(params.DamageFactor);
    std::vector<Collider*> struckTargets;
    const Vec velocity = GetChargeVelocity(params.Speed);
    float remainingTime = params.Duration;
    wasChargeStoppedByObstacle = false;
    while (remainingTime > 0 && !wasChargeStoppedByObstacle) {
        if (CanAct()) {
            remainingTime -= Time::Delta();
            Owner().Position += velocity * Time::Delta();
            StrikeNewTargets(strike, struckTargets);
            const std::vector<Collider*> obstacles = FindObstaclesAhead();
            if (params.BreaksProps) BreakProps(obstacles, strike.Damage);
            wasChargeStoppedByObstacle = !obstacles.empty();
        }
        co_await NextStep();
    }
    if (IsBoss()) touchStrike = strike;
}

// Returns the velocity of a charge. Ordinary enemies move at `speed` in all directions. Bosses are up to 41 % faster in
// diagonal directions: `speed` is the greater of their horizontal and vertical speed.
Vec SkilledEnemy::GetChargeVelocity(float speed) const {
    const Vec direction = IsBoss() ? GeometryExtension::MaxNormalized(attackDirection) : Vec(attackDirection);
    return direction * speed;
}

void SkilledEnemy::StrikeNewTargets(const Strike& strike, std::vector<Collider*>& struckTargets) {
    const Shape body = Shape::MakeCircle(Position(), touch->Radius);
    for (Collider* target : FindAttackTargets(body, this, touch->Sees, touch->Only)) {
        const bool wasAlreadyStruck = std::ranges::find(struckTargets, target) != struckTargets.end();
        if (wasAlreadyStruck) continue;
        struckTargets.push_back(target);
        strike.ApplyTo(*target, Position());
    }
}

// Checks a circle in front of the enemy. The circle is narrower than the body, so that walls beside the enemy do not
// count.
std::vector<Collider*> SkilledEnemy::FindObstaclesAhead() const {
    constexpr float lookAhead = .4f, radiusFactor = .8f;
    const Point center = Position() + attackDirection * lookAhead;
    return Physics::FindColliders(Shape::MakeCircle(center, touch->Radius * radiusFactor), Obstacles);
}

void SkilledEnemy::BreakProps(const std::vector<Collider*>& obstacles, const DamageData& damage) {
    for (Collider* obstacle : obstacles) {
        if (!obstacle->IsActive()) continue;  // already broken
        if (auto* prop = obstacle->Owner().FindComponentInParents<IBreak>()) prop->OnBreak(damage);
    }
}

void SkilledEnemy::SummonEnemies(std::vector<int> enemyIds, int count, Vec minMaxDistance, int maxAlive) {
    Factory* factory = Factory::GetCurrent();
    if (!factory || !BattleRules::GetCurrent().AllowsSummoning) return;
    const int spawnCount = std::min(count, maxAlive - CountSummonedEnemies());
    for (int i = 0; i < spawnCount; i++) {
        const Point position = GetFreePositionAround(Position(), minMaxDistance);
        const int enemyId = MathExtension::Random(enemyIds);
        if (Enemy* enemy = factory->SpawnEnemy(enemyId, position, HpBonus, DmgBonus)) summonedEnemies.push_back(enemy);
    }
}

int SkilledEnemy::CountSummonedEnemies() {
    std::erase_if(summonedEnemies, [](auto& enemy) { return !enemy || enemy->IsDead(); });
    return int(summonedEnemies.size());
}

void SkilledEnemy::DespawnSummonedEnemies() {
    const std::vector<Ref<Enemy>> despawnedEnemies = std::exchange(summonedEnemies, {});
    for (Enemy* enemy : despawnedEnemies)
        if (enemy) enemy->Despawn();
}
