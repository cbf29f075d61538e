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
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = t.EnemyIronBoss_Skill1_DelayStart,
             .Cooldown = t.EnemyIronBoss_Skill1_Cooldown,
             .Action = [this] { return LaunchRockets(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyIronBoss_Skill2_DelayStart,
             .Cooldown = t.EnemyIronBoss_Skill2_Cooldown,
             .Action = [this] { return FireRotatingBeams(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyIronBoss_Skill3_DelayStart,
             .Cooldown = t.EnemyIronBoss_Skill3_Cooldown,
             .Action = [this] { return FireLasers(); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnAnnouncementEnded() override {}  // the first cooldowns already run during the announcement

    void AttackEvent() override {
        Boss::AttackEvent();
        const GameConfig& t = Tuning();
        RunParallelAction(Fire({.Bullet = baseBulletSkill,
                                .Origin = shotPosTrans,
                                .Target = GetTargetPosition(),
                                .DamageFactor = t.EnemyIronBoss_Base_DmgBullet,
                                .Speed = t.EnemyIronBoss_Base_SpeedBullet,
                                .Size = t.EnemyIronBoss_Base_SizeBullet * scale}));
    }

private:
    Routine LaunchRockets() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemyIronBoss_Skill1_AmountRocket; i++) {
            if (i > 0) co_await Seconds(t.EnemyIronBoss_Skill1_TimeBtwRocket);
            co_await sa->Play("Skill1").WaitForEvent("attack");
            LaunchRocket();
            sa->Play("Skill1_Loop", true);
        }
    }

    // Launches a rocket that damages targets on its way. The explosion belongs to the marker, which is a bomb with the
    // rocket's flight time as its fuse.
    void LaunchRocket() {
        const GameConfig& t = Tuning();
        Point start = shotPosTrans->WorldPosition(),
              target = GetRandomPositionAround(start, t.EnemyIronBoss_Skill_RandomRadius);
        float speed = t.EnemyIronBoss_Skill1_SpeedRocket;
        PlaceBomb({.Bomb = alertRocketSkill1,
                   .Position = target,
                   .DamageFactor = t.EnemyIronBoss_Skill_DmgExplodeRocket,
                   .FuseTime = Distance(start, target) / speed,
                   .Size = t.EnemyIronBoss_Skill1_SizeExplodeRocket * scale});
        auto* rocket = Shoot(rocketBulletSkill1, start, 0, t.EnemyIronBoss_Skill1_DmgRocket, 0);
        rocket->Owner().Scale = Vec{1, 1} * (t.EnemyIronBoss_Skill1_SizeRocket * scale);
        rocket->FlyTo(target, speed, [] {});
        Sound::Play("rocket", Owner());
    }

    // Walks to the spawn position, or close to the target if the spawn position is out of view. Gives up after twice
    // the distance, in case an obstacle blocks the way.
    Routine WalkToBeamPosition() {
        constexpr float tolerance = .1f;
        constexpr float beamReach = 5;  // units; a beam is 6 units long
        Point goal = IsInView(spawnPosition)
                         ? spawnPosition
                         : GetTargetPosition() + Direction(Position() - GetTargetPosition()) * beamReach;
        sa->Play("Move", true);
        float remainingDistance = 2 * Distance(Position(), goal);
        while (remainingDistance > 0 && Distance(Position(), goal) > tolerance) {
            remainingDistance -= StepTowards(goal);
            co_await NextStep();
        }
    }

    Routine FireRotatingBeams() {
        const GameConfig& t = Tuning();
        Hold reachHold = ShowWhileHeld(*reach);
        co_await WalkToBeamPosition();
        co_await sa->Play("Warning");
        reachHold.Release();
        sa->Play("Skill2", true);
        co_await RunBeyondDeath(RotateBeams({.Beam = xraySkill2,
                                             .Origin = posXray,
                                             .Count = t.EnemyIronBoss_Skill2_AmountRay,
                                             .AngleOffset = t.EnemyIronBoss_Skill2_OffsetAngelForPlayer,
                                             .Speed = t.EnemyIronBoss_Skill2_SpeedRotateXRay,
                                             .DamageFactor = t.EnemyIronBoss_Skill2_DmgXRay,
                                             .Size = t.EnemyIronBoss_Skill2_SizeXRay * scale,
                                             .Duration = t.EnemyIronBoss_Skill2_DurationXRay,
                                             .ReverseDelay = t.EnemyIronBoss_Skill2_TimeChangeDirectionXRay}));
    }

    Routine FireLasers() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemyIronBoss_Skill3_AmountLazer; i++) {
            Hold chargingHold = ShowWhileHeld(*effCharging);
            co_await AimAndWarn({.Strip = alertRaySkill3,
                                 .AimDuration = t.EnemyIronBoss_Skill3_TimePrepareLazer,
                                 .LockDuration = t.EnemyIronBoss_Skill3_TimeWaitBeforeShot,
                                 .Animation = "Skill3",
                                 .WidthFactor = scale});
            chargingHold.Release();
            sa->Play("Skill3_Loop", true);
            FireLaser();
            co_await Seconds(t.EnemyIronBoss_Skill3_DurationLazer);
        }
    }

    void FireLaser() {
        const GameConfig& t = Tuning();
        auto& laser = *Pool::Spawn<Overlap>(*raySkill3, World::GetScene());
        laser.Owner().SetWorldPosition(Position() + lastDirection * (laser.Size.X / 2));
        laser.Owner().Rotation = lastDirection.AngleDegrees();
        laser.Every = 2 * t.EnemyIronBoss_Skill3_StepTimeDmg;  // each interval has an active and an inactive step
        InitStrike(laser, t.EnemyIronBoss_Skill3_DmgLazer);
        laser.Ray();
        Pool::Release(laser.Owner(), t.EnemyIronBoss_Skill3_DurationLazer);
    }

    Point spawnPosition;
};
COMPONENT(EnemyIronBoss, Boss)
