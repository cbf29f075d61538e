#include "battle/attacks/Bullet.h"

#include <cmath>

#include "battle/attacks/Grown.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Human.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

COMPONENT(Bullet)

Bullet& Bullet::Load(const Template& looks, Point where, const Strike& strike, int targets, float size) {
    auto& bullet = *Pool::Spawn<Bullet>(looks, World::GetScene());
    bullet.Owner().SetWorldPosition(where);
    bullet.Owner().Scale = {size, size};
    bullet.Set(strike, targets);
    return bullet;
}

void Bullet::Set(const Strike& strike, int targets) {
    static_cast<Strike&>(*this) = strike;
    Grown::Show(Owner(), strike.Level);
    HitCallback.Clear();
    Spent.Clear();
    left = targets;
}

void Bullet::Fly(float degrees, float speed) {
    Owner().Rotation = degrees;
    if (auto* look = Owner().Find("upright"))
        look->Scale.Y = std::copysign(look->Scale.Y, Direction::FromDegrees(degrees).X());
    FlyAhead(Owner(), speed);
}

void Bullet::OnTouch(Collider& who) {
    if (left <= 0 || IsSpared(who, Source)) return;
    On(who, Owner().WorldPosition());
    Sound::Play("Hit", Owner());
    HitCallback(who);
    if (--left <= 0) End();
}

Routine Bullet::Ending(float seconds) {
    co_await Seconds(seconds);
    End();
}

void Bullet::End() {
    Spent(*this);
    Pool::Release(Owner());
}
