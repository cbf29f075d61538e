#include "battle/attacks/Bullet.h"
#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that leaps onto the hero, sweeps the field with its fiery breath, and charges with a trail of flames.
class EnemySuperBoss : public Boss {
public:
    const Template *alertPrb = nullptr, *effSkill1 = nullptr, *lazer = nullptr, *alert3Prb = nullptr,
                   *frenziedFlame = nullptr;
    Object *posLazer = nullptr, *transFlame = nullptr;
    FIELDS(alertPrb, effSkill1, lazer, alert3Prb, frenziedFlame, posLazer, transFlame)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        float aimDuration = config.LoopTimeSkill3EnemySuperBoss + config.BlinkTimeSkill3EnemySuperBoss;
        Skills = {
            {.FirstDelay = float(config.StartSkill1EnemySuperBoss),
             .Cooldown = config.CooldownSkill1EnemySuperBoss,
             .Action = [this] { return LeapOntoTarget(); }},
            {.FirstDelay = float(config.StartSkill2EnemySuperBoss),
             .Cooldown = config.CooldownSkill2EnemySuperBoss,
             .Action = [this] { return BreatheFire(); }},
            {.FirstDelay = float(config.StartSkill3EnemySuperBoss),
             .Cooldown = aimDuration + config.CooldownSkill3EnemySuperBoss,
             .Action = [this] { return ChargeWithFireTrail(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine LeapOntoTarget() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill1,
                     .DamageFactor = Tuning().PerDmgSkill1EnemySuperBoss,
                     .Size = scale,
                     .AirTime = Tuning().DelaySkill1EnemySuperBoss,
                     .JumpAnimation = "Skill1_Start",
                     .LandAnimation = "Skill1_End"});
    }

    Routine BreatheFire() {
        const GameConfig& config = Tuning();
        constexpr float combinedRadius = .75f;  // radius of a flame plus radius of a hero
        float distance = std::max(Distance(posLazer->WorldPosition(), GetTargetPosition()), combinedRadius);
        float minAngleOffset = std::asin(combinedRadius / distance) * DegreesPerRadian;
        LoopAnimation("Skill2");
        RoutineHandle facing;
        Run(facing, KeepFacingFire());
        Hold stopFacing([facing] { facing.Kill(); });
        co_await RunEvenAfterDeath(
            RotateBeams({.Beam = lazer,
                         .Origin = posLazer,
                         .AngleOffset = std::max(config.AlphaLazerSkill2EnemySuperBoss, minAngleOffset),
                         .Speed = config.SpeedLazerSkill2EnemySuperBoss,
                         .DamageFactor = config.PerDmgSkill2EnemySuperBoss,
                         .Duration = config.ExitLazerSkill2EnemySuperBoss}));
    }

    // Keeps the boss facing the direction of its fire.
    Routine KeepFacingFire() {
        for (;;) {
            if (auto* fire = posLazer->FindComponentInChildren<Bullet>())
                FaceTowards(Direction::FromDegrees(fire->Owner().WorldRotation()).X());
            co_await NextStep();
        }
    }

    Routine ChargeWithFireTrail() {
        const GameConfig& config = Tuning();
        RoutineHandle trail;
        Run(trail, LeaveFireTrail({.Flame = frenziedFlame,
                                   .Origin = transFlame,
                                   .Spacing = config.DistanceToCreateFlameSkill3SuperBoss,
                                   .DamageFactor = config.PerDmgSkill3EnemySuperBoss,
                                   .Size = scale,
                                   .Duration = config.TimeFlameSkill3EnemySuperBoss}));
        Hold stopTrail([trail] { trail.Kill(); });
        co_await Charge({.Aim = {.Strip = alert3Prb,
                                 .AimDuration = config.LoopTimeSkill3EnemySuperBoss,
                                 .LockDuration = config.BlinkTimeSkill3EnemySuperBoss,
                                 .Animation = "Skill3_Loop"},
                         .Duration = 3,
                         .Speed = config.SpeedSkill3EnemySuperBoss,
                         .DamageFactor = config.PerDmgSkill3EnemySuperBoss,
                         .RunAnimation = "Skill3"});
    }
};
COMPONENT(EnemySuperBoss, Boss)
