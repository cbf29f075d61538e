#include "battle/enemies/bosses/WispEnemy.h"

#include "engine/world/Pool.h"

COMPONENT(WispEnemy, Boss)

Routine WispEnemy::RotateAndLaunchWisps(WispParams params) {
    Hold freezeBlock = BlockFreezeAndStun();
    co_await RotateBeams({.Beam = wispSelena,
                          .Origin = posWisp,
                          .Count = params.Count,
                          .Speed = params.RotationSpeed,
                          .DamageFactor = params.RotationDamageFactor,
                          .Size = scale,
                          .Duration = params.RotationDuration,
                          .FollowDistance = params.FollowDistance,
                          .OnEnded = [this, params](Point wisp) { LaunchWisp(wisp, params); }});
}

// Replaces a rotating wisp with one that flies outward.
void WispEnemy::LaunchWisp(Point position, const WispParams& params) {
    float angle = (position - posWisp->WorldPosition()).AngleDegrees();
    Object& wisp = Shoot(flyingWisp, position, angle, params.FlightDamageFactor, params.FlightSpeed)->Owner();
    wisp.Scale = Vec{1, 1} * scale;
    Pool::Release(wisp, params.FlightDuration);
    ReleaseOnDeath(wisp);
}
