#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/IronBossSettings.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"

// A boss that launches rockets, rotates several beams around itself, and fires lasers across the field.
class EnemyIronBoss : public Boss {
public:
    FIELDS_OF(settings)

    void StartNewLife() override {
        Owner().Scale = Vec{1, 1} * scale;
        Boss::StartNewLife();
        spawnPosition = Position();
    }

protected:
    void OnWake() override {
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
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement

    void AttackEvent() override {
        Boss::AttackEvent();
        RunParallelAction(FireVolleys({.Bullet = settings.Bullet(),
                                       .Origin = settings.Muzzle(),
                                       .Target = GetTargetPosition(),
                                       .DamageFactor = settings.BulletDamageFactor(),
                                       .Speed = settings.BulletSpeed(),
                                       .Size = settings.BulletSize() * scale}));
    }

private:
    Routine LaunchRockets() {
        for (int i = 0; i < settings.RocketCount(); i++) {
            const bool isFirstRocket = i == 0;
            if (!isFirstRocket) co_await Seconds(settings.RocketInterval());
            co_await PlayAnimation("Skill1").WaitForEvent("attack");
            LaunchRocket();
            LoopAnimation("Skill1_Loop");
        }
    }

    // Launches a rocket to a random position. The rocket damages targets on its way. The explosion comes from the
    // marker at the landing position.
    void LaunchRocket() {
        const Point muzzlePosition = settings.Muzzle()->WorldPosition();
        const Point landingPosition = GetRandomPositionAround(muzzlePosition, settings.RocketDistanceRange());
        PlaceExplosive({.Prefab = settings.RocketMarker(),
                        .Position = landingPosition,
                        .DamageFactor = settings.ExplosionDamageFactor(),
                        .FuseTime = Distance(muzzlePosition, landingPosition) / settings.RocketSpeed(),
                        .Size = settings.ExplosionSize() * scale});
        BulletEnemy& rocket = *Shoot(
            {.Bullet = settings.Rocket(), .Origin = muzzlePosition, .DamageFactor = settings.RocketDamageFactor()});
        rocket.Owner().Scale = Vec{1, 1} * (settings.RocketSize() * scale);
        rocket.FlyTo(landingPosition, settings.RocketSpeed());
        Sound::Play("rocket", Owner());
    }

    // Walks to the spawn position, or close to the target if the spawn position is out of view. Gives up after twice
    // the distance, in case an obstacle blocks the way.
    Routine WalkToBeamPosition() {
        constexpr float tolerance = .1f, maxDetourFactor = 2;
        const Point goal = IsInView(spawnPosition) ? spawnPosition : GetPositionCloseToTarget();
        LoopAnimation("Move");
        float remainingWalkBudget = maxDetourFactor * Distance(Position(), goal);
        while (remainingWalkBudget > 0 && Distance(Position(), goal) > tolerance) {
            remainingWalkBudget -= StepTowards(goal);
            co_await NextStep();
        }
    }

    Point GetPositionCloseToTarget() const {
        constexpr float beamReach = 5;  // slightly less than the length of a beam
        const Direction fromTarget(Position() - GetTargetPosition());
        return GetTargetPosition() + fromTarget * beamReach;
    }

    Routine FireRotatingBeams() {
        co_await WalkAndWarnOfBeams();
        LoopAnimation("Skill2");
        co_await RunEvenAfterDeath(RunRotatingAttack(GetBeamParams()));
    }

    Routine WalkAndWarnOfBeams() {
        ScopedHold reachHold = ShowTemporarily(*settings.BeamReachRing());
        co_await WalkToBeamPosition();
        co_await PlayAnimation("Warning");
    }

    RotatingAttackParams GetBeamParams() const {
        return {.Attack = settings.RotatingBeams(),
                .Center = settings.BeamCenter(),
                .PartCount = settings.BeamCount(),
                .DegreesPastTarget = settings.BeamDegreesPastTarget(),
                .Speed = settings.BeamRotationSpeed(),
                .DamageFactor = settings.BeamDamageFactor(),
                .Size = settings.BeamSize() * scale,
                .Duration = settings.BeamDuration(),
                .ReverseInterval = settings.BeamReverseInterval()};
    }

    Routine FireLasers() {
        for (int i = 0; i < settings.LaserCount(); i++) {
            co_await AimLaser();
            LoopAnimation("Skill3_Loop");
            FireLaser();
            co_await Seconds(settings.LaserDuration());
        }
    }

    Routine AimLaser() {
        ScopedHold glowHold = ShowTemporarily(*settings.AimingGlow());
        co_await AimWithWarning({.WarningStrip = settings.LaserWarning(),
                                 .AimDuration = settings.LaserAimDuration(),
                                 .LockDuration = settings.LaserLockDuration(),
                                 .Animation = "Skill3",
                                 .StripWidth = scale});
    }

    void FireLaser() {
        auto& laser = *Pool::Spawn<Overlap>(*settings.Laser(), World::GetScene());
        const float laserLength = laser.Size.X;
        laser.Owner().SetWorldPosition(Position() + attackDirection * (laserLength / 2));
        laser.Owner().Rotation = attackDirection.AngleDegrees();
        laser.StrikeInterval = settings.LaserStrikeInterval();
        StartAreaAttack(laser, settings.LaserDamageFactor());
        Pool::ReleaseAfter(laser.Owner(), settings.LaserDuration());
    }

    Point spawnPosition;

    IronBossSettings settings;
};
COMPONENT(EnemyIronBoss, Boss);
