// Attacks of enemies:
// - StartAreaAttack() strikes an area that belongs to the enemy, for example a bite.
// - TriggerBlast() spawns an area that strikes once, and SpawnDamageArea() one that strikes repeatedly, such as a fire.
// - Shoot() fires a projectile.
#include "battle/enemies/Enemy.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

// Registers the component `Blow` for template files. It is an attack area that strikes only heroes and decoys.
COMPONENT_AS(Blow, Overlap, {"Sees", Enemy::TargetLayers}, {"Only", Enemy::TargetTags});

Routine Enemy::PlayAttackAnimation(std::string animation, std::function<void()> onStrike) {
    auto playback = PlayAnimation(animation);
    co_await playback.WaitForEvent("attack");
    onStrike();
    co_await playback;
}

void Enemy::AttackEvent() {
    if (attack) StartAreaAttack(*attack, /*damageFactor=*/1);
}

void Enemy::StartAreaAttack(Overlap& area, float damageFactor) {
    InitStrike(area, damageFactor);
    area.StartAttack();
}

Object& Enemy::SpawnMarker(const Template& markerTemplate, Point position, float size) {
    Object& marker = Pool::Spawn(markerTemplate, World::GetScene());
    marker.SetWorldPosition(position);
    marker.Scale = {size, size};
    return marker;
}

Overlap* Enemy::TriggerBlast(const AreaParams& params) {
    Overlap* blast = SpawnAreaAttack(params);
    if (blast && !params.Sound.empty()) Run(PlayBlastSound(params.Sound, params.Volume, blast->Delay));
    return blast;
}

Overlap* Enemy::SpawnDamageArea(const AreaParams& params, float duration) {
    constexpr float releaseMargin = .05f;  // seconds; prevents another strike at the end
    Overlap* area = SpawnAreaAttack(params);
    if (area) Pool::ReleaseAfter(area->Owner(), duration - releaseMargin);
    return area;
}

// The common part of blasts and fires. The callers decide how long the area exists.
Overlap* Enemy::SpawnAreaAttack(const AreaParams& params) {
    if (!params.Area) return nullptr;
    auto* area = Pool::Spawn<Overlap>(*params.Area, World::GetScene());
    area->Owner().SetWorldPosition(params.Position);
    area->Owner().Scale = {params.Size, params.Size};
    StartAreaAttack(*area, params.DamageFactor);
    return area;
}

// Plays the sound of a blast. Delayed blasts show a warning first and play the sound when they strike.
Routine Enemy::PlayBlastSound(std::string sound, float volume, float delay) {
    constexpr float maxUnnoticedDelay = .2f;  // seconds
    if (delay > maxUnnoticedDelay) co_await Seconds(delay);
    Sound::Play(sound, Owner(), volume);
}

BulletEnemy* Enemy::Shoot(const ShotParams& params) {
    if (!params.Bullet) return nullptr;
    auto* bullet = Pool::Spawn<BulletEnemy>(*params.Bullet, World::GetScene());
    bullet->Owner().SetWorldPosition(params.Origin);
    InitStrike(*bullet, params.DamageFactor);
    bullet->Fly(params.Angle, params.Speed);
    return bullet;
}

Strike Enemy::CreateStrike(float damageFactor) {
    Strike strike;
    InitStrike(strike, damageFactor);
    return strike;
}

// Attack areas and projectiles are derived from Strike, so this function also prepares them.
void Enemy::InitStrike(Strike& strike, float damageFactor) {
    strike.Agent = ObjectTag::Enemy;
    strike.Source = this;
    strike.Damage = {.Value = Dmg * damageFactor};
}
