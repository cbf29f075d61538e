// What an enemy strikes with: bites, blasts and shots.
#include "battle/enemies/Enemy.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

// All with which enemies strike.
COMPONENT_AS(Blow, Overlap, {"Sees", Enemy::TargetLayers}, {"Only", Enemy::TargetTags})

Routine Enemy::PlayAttack(std::string animation, std::function<void()> onStrike) {
    auto swing = sa->Play(animation);
    co_await swing.WaitForEvent("attack");
    onStrike();
    co_await swing;
}

void Enemy::AttackEvent() {
    if (!attack) return;
    InitStrike(*attack, 1);
    attack->Ray();
}

Object& Enemy::SpawnMarker(const Template& source, Point position, float size) {
    Object& mark = Pool::Spawn(source, World::GetScene());
    mark.SetWorldPosition(position);
    mark.Scale = {size, size};
    return mark;
}

Overlap* Enemy::TriggerBlast(const Template* source, Point position, float damageFactor, float size, float duration) {
    if (!source) return nullptr;
    auto* blast = Pool::Spawn<Overlap>(*source, World::GetScene());
    blast->Owner().SetWorldPosition(position);
    blast->Owner().Scale = {size, size};
    InitStrike(*blast, damageFactor);
    blast->Ray();
    constexpr float moment = .05f;  // or it would strike once more as it goes
    if (duration > 0) Pool::Release(blast->Owner(), duration - moment);
    else Run(PlayExplosionSound(blast->Delay));
    return blast;
}

// Most explosions are seen and heard at once, and strike as they unfold. One that strikes later shows its place first.
Routine Enemy::PlayExplosionSound(float delay) {
    constexpr float unfolding = .2f;
    if (delay > unfolding) co_await Seconds(delay);
    Sound::Play("Explosion", Owner(), .6f);
}

BulletEnemy* Enemy::Shoot(const Template* source, Point origin, float angle, float damageFactor, float speed) {
    if (!source) return nullptr;
    auto* bullet = Pool::Spawn<BulletEnemy>(*source, World::GetScene());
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
