// Attacks of enemies: bites, blasts and shots.
#include "battle/enemies/Enemy.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

// Template component for the attack area of enemies. Only strikes heroes and decoys.
COMPONENT_AS(Blow, Overlap, {"Sees", Enemy::TargetLayers}, {"Only", Enemy::TargetTags})

Routine Enemy::PlayAttackAnimation(std::string animation, std::function<void()> onStrike) {
    auto playback = PlayAnimation(animation);
    co_await playback.WaitForEvent("attack");
    onStrike();
    co_await playback;
}

void Enemy::AttackEvent() {
    if (!attack) return;
    InitStrike(*attack, 1);
    attack->Ray();
}

Object& Enemy::SpawnMarker(const Template& markerTemplate, Point position, float size) {
    Object& marker = Pool::Spawn(markerTemplate, World::GetScene());
    marker.SetWorldPosition(position);
    marker.Scale = {size, size};
    return marker;
}

Overlap* Enemy::TriggerBlast(const Template* blastTemplate, Point position, float damageFactor, float size,
                             float duration) {
    if (!blastTemplate) return nullptr;
    auto* blast = Pool::Spawn<Overlap>(*blastTemplate, World::GetScene());
    blast->Owner().SetWorldPosition(position);
    blast->Owner().Scale = {size, size};
    InitStrike(*blast, damageFactor);
    blast->Ray();
    constexpr float releaseMargin = .05f;  // seconds; prevents another strike at the end
    if (duration > 0) Pool::Release(blast->Owner(), duration - releaseMargin);
    else Run(PlayExplosionSound(blast->Delay));
    return blast;
}

// Plays the explosion sound of a blast. Delayed blasts show a warning first and play the sound when they strike.
Routine Enemy::PlayExplosionSound(float delay) {
    constexpr float quickBlastDelay = .2f;
    if (delay > quickBlastDelay) co_await Seconds(delay);
    Sound::Play("Explosion", Owner(), .6f);
}

BulletEnemy* Enemy::Shoot(const Template* bulletTemplate, Point origin, float angle, float damageFactor, float speed) {
    if (!bulletTemplate) return nullptr;
    auto* bullet = Pool::Spawn<BulletEnemy>(*bulletTemplate, World::GetScene());
    bullet->Owner().SetWorldPosition(origin);
    InitStrike(*bullet, damageFactor);
    bullet->Fly(angle, speed);
    return bullet;
}

void Enemy::InitStrike(Strike& strike, float damageFactor) {
    strike.Agent = ObjectTag::Enemy;
    strike.Source = this;
    strike.Damage = {.Value = Dmg * damageFactor};
}
