#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/RandomPositions.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// Fires rockets that circle their mark on the ground, goes back to where it came up and spins four beams, and cuts the
// field in two with a laser.
class EnemyIronBoss : public Boss {
public:
    const Template *baseBulletSkill = nullptr, *rocketBulletSkill1 = nullptr, *alertRocketSkill1 = nullptr,
                   *xraySkill2 = nullptr, *raySkill3 = nullptr, *alertRaySkill3 = nullptr;
    Object *shotPosTrans = nullptr, *posXray = nullptr;
    Object* effCharging = nullptr;  // glows while it takes aim
    Object* reach = nullptr;        // a ring around all that its beams will sweep
    FIELDS(baseBulletSkill, rocketBulletSkill1, alertRocketSkill1, xraySkill2, raySkill3, alertRaySkill3, shotPosTrans,
           posXray, effCharging, reach)

    void Set() override {
        Owner().Scale = Vec{1, 1} * scale;
        Boss::Set();
        home = Position();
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
             .Action = [this] { return SpinBeams(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyIronBoss_Skill3_DelayStart,
             .Cooldown = t.EnemyIronBoss_Skill3_Cooldown,
             .Action = [this] { return CutField(); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnAnnouncementEnded() override {}  // his first skills have drawn nearer meanwhile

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

    // What flies hurts whom it passes; the mark on the ground is what goes off as it arrives.
    void LaunchRocket() {
        const GameConfig& t = Tuning();
        Point from = shotPosTrans->WorldPosition(),
              there = GetRandomPositionAround(from, t.EnemyIronBoss_Skill_RandomRadius);
        float speed = t.EnemyIronBoss_Skill1_SpeedRocket;
        PlaceBomb({.Bomb = alertRocketSkill1,
                   .Position = there,
                   .DamageFactor = t.EnemyIronBoss_Skill_DmgExplodeRocket,
                   .FuseTime = Distance(from, there) / speed,
                   .Size = t.EnemyIronBoss_Skill1_SizeExplodeRocket * scale});
        auto* rocket = Shoot(rocketBulletSkill1, from, 0, t.EnemyIronBoss_Skill1_DmgRocket, 0);
        rocket->Owner().Scale = Vec{1, 1} * (t.EnemyIronBoss_Skill1_SizeRocket * scale);
        rocket->FlyTo(there, speed, [] {});
        Sound::Play("rocket", Owner());
    }

    // Back to where it came up; or, if the player has left that behind, to where the beams reach him. Only something in
    // its way makes it give up: after steps enough for twice the distance.
    Routine TakePlace() {
        constexpr float there = .1f;
        constexpr float beams = 5;  // units, of a beam's 6
        Point place = IsInView(home) ? home : GetTargetPosition() + Direction(Position() - GetTargetPosition()) * beams;
        sa->Play("Move", true);
        float patience = 2 * Distance(Position(), place);
        while (patience > 0 && Distance(Position(), place) > there) {
            patience -= StepTowards(place);
            co_await NextStep();
        }
    }

    Routine SpinBeams() {
        const GameConfig& t = Tuning();
        Hold ring = ShowWhileHeld(*reach);
        co_await TakePlace();
        co_await sa->Play("Warning");
        ring.Release();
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

    Routine CutField() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemyIronBoss_Skill3_AmountLazer; i++) {
            Hold glow = ShowWhileHeld(*effCharging);
            co_await AimAndWarn({alertRaySkill3, t.EnemyIronBoss_Skill3_TimePrepareLazer,
                                 t.EnemyIronBoss_Skill3_TimeWaitBeforeShot, "Skill3", scale});
            glow.Release();
            sa->Play("Skill3_Loop", true);
            ReleaseRay();
            co_await Seconds(t.EnemyIronBoss_Skill3_DurationLazer);
        }
    }

    void ReleaseRay() {
        const GameConfig& t = Tuning();
        auto& laser = *Pool::Spawn<Overlap>(*raySkill3, World::GetScene());
        laser.Owner().SetWorldPosition(Position() + lastDirection * (laser.Size.X / 2));
        laser.Owner().Rotation = lastDirection.AngleDegrees();
        laser.Every = 2 * t.EnemyIronBoss_Skill3_StepTimeDmg;  // as long off as on
        InitStrike(laser, t.EnemyIronBoss_Skill3_DmgLazer);
        laser.Ray();
        Pool::Release(laser.Owner(), t.EnemyIronBoss_Skill3_DurationLazer);
    }

    Point home;
};
COMPONENT(EnemyIronBoss, Boss)
