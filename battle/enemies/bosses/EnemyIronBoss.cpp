// A boss with three skills: it launches rockets, rotates several beams around itself, and fires lasers across the
// field. IronBossBeams.cpp contains the rotating beams.
#include "battle/enemies/bosses/EnemyIronBoss.h"

#include "battle/fight/RandomPositions.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"

COMPONENT(EnemyIronBoss, Boss);

void EnemyIronBoss::OnWake() {
    Skills = {
        {.FirstUseDelay = settings.RocketsFirstDelay(),
         .Cooldown = settings.RocketsCooldown(),
         .Action = [this] { return LaunchRockets(); },
         .CooldownStartsAfterSkill = true},
        {.FirstUseDelay = settings.BeamsFirstDelay(),
         .Cooldown = settings.BeamsCooldown(),
         .Action = [this] { return FireRotatingBeams(); },
         .CooldownStartsAfterSkill = true},
        {.FirstUseDelay = settings.LasersFirstDelay(),
         .Cooldown = settings.LasersCooldown(),
         .Action = [this] { return FireLasers(); },
         .CooldownStartsAfterSkill = true},
    };
}

void EnemyIronBoss::StartNewLife() {
    Owner().Scale = Vec{1, 1} * scale;
    Boss::StartNewLife();
    spawnPosition = Position();  // the boss returns there for its rotating beams
}

// Fires an ordinary bullet at the target.
void EnemyIronBoss::AttackEvent() {
    Boss::AttackEvent();
    RunParallelAction(FireVolleys({.Bullet = settings.Bullet(),
                                   .Origin = settings.Muzzle(),
                                   .Target = GetTargetPosition(),
                                   .DamageFactor = settings.BulletDamageFactor(),
                                   .Speed = settings.BulletSpeed(),
                                   .Size = settings.BulletSize() * scale}));
}

Routine EnemyIronBoss::LaunchRockets() {
    for (int i = 0; i < settings.RocketCount(); i++) {
        const bool isFirstRocket = i == 0;
        if (!isFirstRocket) co_await Seconds(settings.RocketInterval());
        co_await PlayAnimation("Skill1").WaitForEvent("attack");
        LaunchRocket();
        LoopAnimation("Skill1_Loop");
    }
}

// Launches a rocket to a random position. The rocket damages targets on its way. The explosion comes from a marker on
// the ground, which explodes when the rocket arrives.
void EnemyIronBoss::LaunchRocket() {
    const Point muzzlePosition = settings.Muzzle()->WorldPosition();
    const Point landingPosition = GetRandomPositionAround(muzzlePosition, settings.RocketDistanceRange());
    const float flightDuration = Distance(muzzlePosition, landingPosition) / settings.RocketSpeed();
    PlaceExplosive({.Prefab = settings.RocketMarker(),
                    .Position = landingPosition,
                    .DamageFactor = settings.ExplosionDamageFactor(),
                    .FuseTime = flightDuration,
                    .Size = settings.ExplosionSize() * scale});
    BulletEnemy& rocket =
        *Shoot({.Bullet = settings.Rocket(), .Origin = muzzlePosition, .DamageFactor = settings.RocketDamageFactor()});
    rocket.Owner().Scale = Vec{1, 1} * (settings.RocketSize() * scale);
    rocket.FlyTo(landingPosition, settings.RocketSpeed());
    Sound::Play("rocket", Owner());
}

Routine EnemyIronBoss::FireLasers() {
    for (int i = 0; i < settings.LaserCount(); i++) {
        Direction laserDirection;
        co_await AimLaser(&laserDirection);
        LoopAnimation("Skill3_Loop");
        FireLaser(laserDirection);
        co_await Seconds(settings.LaserDuration());
    }
}

// Warns the player by a strip in the direction of the next laser. Sets `laserDirection`, because routines cannot return
// values.
Routine EnemyIronBoss::AimLaser(Direction* laserDirection) {
    ScopedHold glowHold = ShowTemporarily(*settings.AimingGlow());
    co_await AimWithWarning({.WarningStrip = settings.LaserWarning(),
                             .AimDuration = settings.LaserAimDuration(),
                             .LockDuration = settings.LaserLockDuration(),
                             .Animation = "Skill3",
                             .StripWidth = scale},  // a larger boss has wider strips
                            laserDirection);
}

void EnemyIronBoss::FireLaser(Direction direction) {
    auto& laser = *Pool::Spawn<Overlap>(*settings.Laser(), World::GetScene());
    const float laserLength = laser.Size.X;
    laser.Owner().SetWorldPosition(Position() + direction * (laserLength / 2));  // starts at the boss
    laser.Owner().Rotation = direction.AngleDegrees();
    laser.StrikeInterval = settings.LaserStrikeInterval();
    StartAreaAttack(laser, settings.LaserDamageFactor());
    Pool::ReleaseAfter(laser.Owner(), settings.LaserDuration());
}
