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
        const GameConfig& t = Tuning();
        float aimDuration = t.LoopTimeSkill3EnemySuperBoss + t.BlinkTimeSkill3EnemySuperBoss;
        Skills = {
            {.FirstDelay = float(t.StartSkill1EnemySuperBoss),
             .Cooldown = t.CooldownSkill1EnemySuperBoss,
             .Action = [this] { return LeapOntoTarget(); }},
            {.FirstDelay = float(t.StartSkill2EnemySuperBoss),
             .Cooldown = t.CooldownSkill2EnemySuperBoss,
             .Action = [this] { return BreatheFire(); }},
            {.FirstDelay = float(t.StartSkill3EnemySuperBoss),
             .Cooldown = aimDuration + t.CooldownSkill3EnemySuperBoss,
             .Action = [this] { return ChargeWithFireTrail(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool HasRandomSpeed() const override { return false; }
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
        const GameConfig& t = Tuning();
        constexpr float combinedRadius = .75f;  // radius of a flame plus radius of a hero
        float distance = std::max(Distance(posLazer->WorldPosition(), GetTargetPosition()), combinedRadius);
        float minAngleOffset = std::asin(combinedRadius / distance) * DegreesPerRadian;
        sa->Play("Skill2", true);
        RoutineHandle facing;
        Run(facing, KeepFacingFire());
        Hold stopFacing([facing] { facing.Kill(); });
        co_await RunBeyondDeath(RotateBeams({.Beam = lazer,
                                             .Origin = posLazer,
                                             .AngleOffset = std::max(t.AlphaLazerSkill2EnemySuperBoss, minAngleOffset),
                                             .Speed = t.SpeedLazerSkill2EnemySuperBoss,
                                             .DamageFactor = t.PerDmgSkill2EnemySuperBoss,
                                             .Duration = t.ExitLazerSkill2EnemySuperBoss}));
    }

    // Keeps the boss facing the direction of its fire.
    Routine KeepFacingFire() {
        for (;; co_await NextStep())
            if (auto* fire = posLazer->FindInChildren<Bullet>())
                FaceTowards(Direction::FromDegrees(fire->Owner().WorldRotation()).X());
    }

    Routine ChargeWithFireTrail() {
        const GameConfig& t = Tuning();
        RoutineHandle trail;
        Run(trail, LeaveFireTrail({.Flame = frenziedFlame,
                                   .Origin = transFlame,
                                   .Spacing = t.DistanceToCreateFlameSkill3SuperBoss,
                                   .DamageFactor = t.PerDmgSkill3EnemySuperBoss,
                                   .Size = scale,
                                   .Duration = t.TimeFlameSkill3EnemySuperBoss}));
        Hold stopTrail([trail] { trail.Kill(); });
        co_await Charge({.Aim = {.Strip = alert3Prb,
                                 .AimDuration = t.LoopTimeSkill3EnemySuperBoss,
                                 .LockDuration = t.BlinkTimeSkill3EnemySuperBoss,
                                 .Animation = "Skill3_Loop"},
                         .Duration = 3,
                         .Speed = t.SpeedSkill3EnemySuperBoss,
                         .DamageFactor = t.PerDmgSkill3EnemySuperBoss,
                         .RunAnimation = "Skill3"});
    }
};
COMPONENT(EnemySuperBoss, Boss)
