#include "battle/enemies/bosses/WispEnemy.h"

#include "engine/world/Pool.h"

COMPONENT(WispEnemy, Boss)

Routine WispEnemy::CreateWisps(WispParams params) {
    Hold unstopped = BlockFreezeAndStun();
    co_await RotateBeams({.Beam = wispSelena,
                          .Origin = posWisp,
                          .Count = params.Count,
                          .Speed = params.SpeedRotate,
                          .DamageFactor = params.DmgRotate,
                          .Size = scale,
                          .Duration = params.TimeRotate,
                          .FollowDistance = params.FollowDistance,
                          .OnEnded = [this, params](Point wisp) { LaunchWisps(wisp, params); }});
}

// Straight outward from where it is in the ring.
void WispEnemy::LaunchWisps(Point from, const WispParams& params) {
    float outward = (from - posWisp->WorldPosition()).AngleDegrees();
    Object& wisp = Shoot(flyingWisp, from, outward, params.DmgFly, params.SpeedFly)->Owner();
    wisp.Scale = Vec{1, 1} * scale;
    Pool::Release(wisp, params.TimeFly);
    RemoveOnDeath(wisp);
}
