#include "battle/enemies/BulletEnemy.h"

#include "battle/fight/Flight.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

COMPONENT(BulletEnemy);

void BulletEnemy::Fly(float angle, float speed) {
    constexpr float volume = .5f;
    Owner().Rotation = angle;
    if (speed > 0 && !Sound.empty()) ::Sound::Play(Sound, Owner(), volume);
    FlyForward(Owner(), speed);
}

void BulletEnemy::FlyTo(Point position, float speed, std::function<void()> onArrival) {
    ::FlyToPosition(Owner(), position, speed).OnComplete([this, onArrival] {
        if (onArrival) onArrival();
        Pool::Release(Owner());
    });
}

void BulletEnemy::HitEnter2D(Collider& touchedTarget) {
    ApplyTo(touchedTarget, Owner().WorldPosition());
    if (!Pierces) Pool::Release(Owner());
}
