#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/RandomPositions.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// A boss that launches rockets, rotates several beams around itself, and fires lasers across the field.
class EnemyIronBoss : public Boss {
public:
    const Template *baseBulletSkill = nullptr, *rocketBulletSkill1 = nullptr, *alertRocketSkill1 = nullptr,
                   *xraySkill2 = nullptr, *raySkill3 = nullptr, *alertRaySkill3 = nullptr;
    Object *shotPosTrans = nullptr, *posXray = nullptr;
    Object* effCharging = nullptr;  // glow while the boss aims
    Object* reach = nullptr;        // ring that shows the reach of the beams
    FIELDS(baseBulletSkill, rocketBulletSkill1, alertRocketSkill1, xraySkill2, raySkill3, alertRaySkill3, shotPosTrans,
           posXray, effCharging, reach)

    void Set() override {
        Owner().Scale = Vec{1, 1} * scale;
        Boss::Set();
        spawnPosition = Position();
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = config.EnemyIronBoss_Skill1_DelayStart,
             .Cooldown = config.EnemyIronBoss_Skill1_Cooldown,
             .Action = [this] { return LaunchRockets(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyIronBoss_Skill2_DelayStart,
             .Cooldown = config.EnemyIronBoss_Skill2_Cooldown,
             .Action = [this] { return FireRotatingBeams(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyIronBoss_Skill3_DelayStart,
             .Cooldown = config.EnemyIronBoss_Skill3_Cooldown,
             .Action = [this] { return FireLasers(); },
             .CooldownStartsAfterSkill = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement

    void AttackEvent() override {
        Boss::AttackEvent();
        const GameConfig& config = Tuning();
        RunParallelAction(FireVolleys({.Bullet = baseBulletSkill,
                                       .Origin = shotPosTrans,
                                       .Target = GetTargetPosition(),
                                       .DamageFactor = config.EnemyIronBoss_Base_DmgBullet,
                                       .Speed = config.EnemyIronBoss_Base_SpeedBullet,
                                       .Size = config.EnemyIronBoss_Base_SizeBullet * scale}));
    }

private:
    Routine LaunchRockets() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.EnemyIronBoss_Skill1_AmountRocket; i++) {
            const bool isFirstRocket = i == 0;
            if (!isFirstRocket) co_await Seconds(config.EnemyIronBoss_Skill1_TimeBtwRocket);
            co_await PlayAnimation("Skill1").WaitForEvent("attack");
            LaunchRocket();
            LoopAnimation("Skill1_Loop");
        }
    }

    // Launches a rocket to a random position. The explosion comes from the marker at this position, not from the
    // rocket.
    void LaunchRocket() {
        const GameConfig& config = Tuning();
        const Point muzzlePosition = shotPosTrans->WorldPosition();
        const Vec distanceRange = config.EnemyIronBoss_Skill_RandomRadius;
        const Point landingPosition = GetRandomPositionAround(muzzlePosition, distanceRange);
        const float speed = config.EnemyIronBoss_Skill1_SpeedRocket;
        const float flightDuration = Distance(muzzlePosition, landingPosition) / speed;
        PlaceExplosiveMarker(landingPosition, flightDuration);
        ShootRocket(muzzlePosition).FlyTo(landingPosition, speed);
        Sound::Play("rocket", Owner());
    }

    void PlaceExplosiveMarker(Point position, float timeToExplosion) {
        const GameConfig& config = Tuning();
        PlaceExplosive({.Prefab = alertRocketSkill1,
                        .Position = position,
                        .DamageFactor = config.EnemyIronBoss_Skill_DmgExplodeRocket,
                        .FuseTime = timeToExplosion,
                        .Size = config.EnemyIronBoss_Skill1_SizeExplodeRocket * scale});
    }

    // Returns a rocket that damages targets on its way, but does not explode.
    BulletEnemy& ShootRocket(Point muzzlePosition) {
        const GameConfig& config = Tuning();
        BulletEnemy& rocket = *Shoot({.Bullet = rocketBulletSkill1,
                                      .Origin = muzzlePosition,
                                      .DamageFactor = config.EnemyIronBoss_Skill1_DmgRocket});
        rocket.Owner().Scale = Vec{1, 1} * (config.EnemyIronBoss_Skill1_SizeRocket * scale);
        return rocket;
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
        ScopedHold reachHold = ShowTemporarily(*reach);
        co_await WalkToBeamPosition();
        co_await PlayAnimation("Warning");
    }

    RotatingAttackParams GetBeamParams() const {
        const GameConfig& config = Tuning();
        return {.Attack = xraySkill2,
                .Center = posXray,
                .PartCount = config.EnemyIronBoss_Skill2_AmountRay,
                .DegreesPastTarget = config.EnemyIronBoss_Skill2_OffsetAngelForPlayer,
                .Speed = config.EnemyIronBoss_Skill2_SpeedRotateXRay,
                .DamageFactor = config.EnemyIronBoss_Skill2_DmgXRay,
                .Size = config.EnemyIronBoss_Skill2_SizeXRay * scale,
                .Duration = config.EnemyIronBoss_Skill2_DurationXRay,
                .ReverseInterval = config.EnemyIronBoss_Skill2_TimeChangeDirectionXRay};
    }

    Routine FireLasers() {
        for (int i = 0; i < Tuning().EnemyIronBoss_Skill3_AmountLazer; i++) {
            co_await AimLaser();
            LoopAnimation("Skill3_Loop");
            FireLaser();
            co_await Seconds(Tuning().EnemyIronBoss_Skill3_DurationLazer);
        }
    }

    Routine AimLaser() {
        const GameConfig& config = Tuning();
        ScopedHold glowHold = ShowTemporarily(*effCharging);
        co_await AimWithWarning({.WarningStrip = alertRaySkill3,
                                 .AimDuration = config.EnemyIronBoss_Skill3_TimePrepareLazer,
                                 .LockDuration = config.EnemyIronBoss_Skill3_TimeWaitBeforeShot,
                                 .Animation = "Skill3",
                                 .StripWidth = scale});
    }

    void FireLaser() {
        const GameConfig& config = Tuning();
        auto& laser = *Pool::Spawn<Overlap>(*raySkill3, World::GetScene());
        const float laserLength = laser.Size.X;
        laser.Owner().SetWorldPosition(Position() + attackDirection * (laserLength / 2));
        laser.Owner().Rotation = attackDirection.AngleDegrees();
        laser.StrikeInterval = GetLaserStrikeInterval();
        StartAreaAttack(laser, config.EnemyIronBoss_Skill3_DmgLazer);
        Pool::ReleaseAfter(laser.Owner(), config.EnemyIronBoss_Skill3_DurationLazer);
    }

    // The laser is alternately active and inactive. It strikes once in each active phase.
    static float GetLaserStrikeInterval() {
        const float phaseDuration = Tuning().EnemyIronBoss_Skill3_StepTimeDmg;
        return 2 * phaseDuration;
    }

    Point spawnPosition;
};
COMPONENT(EnemyIronBoss, Boss);
