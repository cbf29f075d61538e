// An enemy with skills. It uses a skill as soon as the skill is ready, and otherwise behaves like other enemies. This
// file also contains two attacks that many bosses share: leaping onto the hero, and summoning other enemies.
// Charging.cpp contains a third.
#include "battle/enemies/SkilledEnemy.h"

#include "battle/enemies/Warning.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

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
    // Both animations call their event "attack".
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
