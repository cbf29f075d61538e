// What an enemy strikes with: bites, blasts and shots.
#include "battle/enemies/Enemy.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

// All with which enemies strike.
COMPONENT_AS(Blow, Overlap, {"Sees", Enemy::BlowsSee}, {"Only", Enemy::BlowsStrike})

Routine Enemy::Swing(std::string move, std::function<void()> blow) {
    auto swing = sa->Play(move);
    co_await swing.WaitForEvent("attack");
    blow();
    co_await swing;
}

void Enemy::AttackEvent() {
    if (!attack) return;
    Arm(*attack, 1);
    attack->Ray();
}

Object& Enemy::Mark(const Template& how, Point where, float size) {
    Object& mark = Pool::Spawn(how, World::GetScene());
    mark.SetWorldPosition(where);
    mark.Scale = {size, size};
    return mark;
}

Overlap* Enemy::Blast(const Template* what, Point where, float power, float size, float seconds) {
    if (!what) return nullptr;
    auto* blast = Pool::Spawn<Overlap>(*what, World::GetScene());
    blast->Owner().SetWorldPosition(where);
    blast->Owner().Scale = {size, size};
    Arm(*blast, power);
    blast->Ray();
    constexpr float moment = .05f;  // or it would strike once more as it goes
    if (seconds > 0) Pool::Release(blast->Owner(), seconds - moment);
    else Run(Bang(blast->Delay));
    return blast;
}

// Most explosions are seen and heard at once, and strike as they unfold. One that strikes later shows its place first.
Routine Enemy::Bang(float delay) {
    constexpr float unfolding = .2f;
    if (delay > unfolding) co_await Seconds(delay);
    Sound::Play("Explosion", Owner(), .6f);
}

BulletEnemy* Enemy::Shoot(const Template* what, Point from, float degrees, float power, float speed) {
    if (!what) return nullptr;
    auto* bullet = Pool::Spawn<BulletEnemy>(*what, World::GetScene());
    bullet->Owner().SetWorldPosition(from);
    Arm(*bullet, power);
    bullet->Fly(degrees, speed);
    return bullet;
}

void Enemy::Arm(Strike& strike, float power) {
    strike.Agent = ObjectTag::Enemy;
    strike.Source = this;
    strike.Damage = {.Value = Dmg * power};
}
