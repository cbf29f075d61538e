/*
 * Arms a pooled bullet with a strike and a hit budget, then spends one hit per struck collider
 * until the bullet goes back to the pool.
 */
#include "battle/heroes/HeroMaxBullet.h"

#include "battle/Flight.h"
#include "battle/Human.h"
#include "engine/Pool.h"
#include "engine/Sound.h"

COMPONENT(HeroMaxBullet)

void HeroMaxBullet::Set(const Strike& strike, float degrees, float speed, int targets) {
    static_cast<Strike&>(*this) = strike;
    // Drops listeners left from an earlier flight of this reused object.
    HitCallback.Clear();
    left = targets;
    Owner().Rotation = degrees;
    FlyAhead(Owner(), speed);
}

void HeroMaxBullet::OnTouch(Collider& who) {
    auto* side = who.Owner().GetAbove<ISide>();
    // With `targets` = 1, a second touch after the first hit ends here.
    if (left <= 0 || (side && side->IsWith(Source))) return;
    // Taken before the strike, which may move or remove the target.
    Point where = who.Owner().WorldPosition();
    On(who, Owner().WorldPosition());
    Sound::Play("SFX/Đạn của MAX bắn trúng mục tiêu");
    HitCallback(where);
    if (--left <= 0) Pool::GiveBack(Owner());
}
