#include "battle/enemies/bosses/WispEnemy.h"

#include "engine/world/Pool.h"

COMPONENT(WispEnemy, Boss)

Routine WispEnemy::CreateWisps(Wisps how) {
    Hold unstopped = ShrugOff();
    co_await Turn({.What = wispSelena,
                   .From = posWisp,
                   .Number = how.Number,
                   .Speed = how.SpeedRotate,
                   .Power = how.DmgRotate,
                   .Size = scale,
                   .Lasts = how.TimeRotate,
                   .Follows = how.Follows,
                   .Ended = [this, how](Point wisp) { LetFly(wisp, how); }});
}

// Straight outward from where it is in the ring.
void WispEnemy::LetFly(Point from, const Wisps& how) {
    float outward = (from - posWisp->WorldPosition()).AngleDegrees();
    Object& wisp = Shoot(flyingWisp, from, outward, how.DmgFly, how.SpeedFly)->Owner();
    wisp.Scale = Vec{1, 1} * scale;
    Pool::Release(wisp, how.TimeFly);
    KeepMark(wisp);
}
