#include "battle/enemies/bosses/WispEnemy.h"

#include "engine/world/Pool.h"

COMPONENT(WispEnemy, Boss);

Routine WispEnemy::RotateAndLaunchWisps(WispParams params) {
    auto replaceWithFlyingWisp = [this, params](Point position) { LaunchWisp(position, params); };
    ScopedHold freezeBlock = BlockFreezeAndStun();
    co_await RunRotatingAttack({.Attack = wispSelena,
                                .Center = posWisp,
                                .PartCount = params.Count,
                                .Speed = params.RotationSpeed,
                                .DamageFactor = params.RotationDamageFactor,
                                .Size = scale,
                                .Duration = params.RotationDuration,
                                .StopDistance = params.StopDistance,
                                .OnPartEnded = replaceWithFlyingWisp});
}

// Launches a wisp from the position of a rotating one. The new wisp flies outward.
void WispEnemy::LaunchWisp(Point position, const WispParams& params) {
    const float outwardAngle = (position - posWisp->WorldPosition()).AngleDegrees();
    BulletEnemy& wisp = *Shoot({.Bullet = flyingWisp,
                                .Origin = position,
                                .Angle = outwardAngle,
                                .DamageFactor = params.FlightDamageFactor,
                                .Speed = params.FlightSpeed});
    wisp.Owner().Scale = Vec{1, 1} * scale;
    Pool::ReleaseAfter(wisp.Owner(), params.FlightDuration);
    RemoveWhenBossDies(wisp.Owner());
}
