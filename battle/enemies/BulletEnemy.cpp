#include "battle/enemies/BulletEnemy.h"

#include "battle/fight/Flight.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"

COMPONENT(BulletEnemy)

void BulletEnemy::Fly(float degrees, float speed) {
    Owner().Rotation = degrees;
    if (speed > 0 && !Sound.empty()) ::Sound::Play(Sound, Owner(), .5f);
    FlyAhead(Owner(), speed);
}

void BulletEnemy::FlyTo(Point where, float speed, std::function<void()> arrived) {
    ::FlyTo(Owner(), where, speed).OnComplete([this, arrived] {
        arrived();
        Pool::Release(Owner());
    });
}

void BulletEnemy::HitEnter2D(Collider& who) {
    On(who, Owner().WorldPosition());
    if (!Pierces) Pool::Release(Owner());
}
