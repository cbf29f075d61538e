#include "battle/attacks/Bullet.h"
#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Jumps onto the hero, sweeps the field with fire from his throat, and tramples through it so that the ground burns.
class EnemySuperBoss : public Boss {
public:
    const Template *alertPrb = nullptr, *effSkill1 = nullptr, *lazer = nullptr, *alert3Prb = nullptr,
                   *frenziedFlame = nullptr;
    Object *posLazer = nullptr, *transFlame = nullptr;
    FIELDS(alertPrb, effSkill1, lazer, alert3Prb, frenziedFlame, posLazer, transFlame)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        float aims = t.LoopTimeSkill3EnemySuperBoss + t.BlinkTimeSkill3EnemySuperBoss;
        Skills = {
            {.FirstDelay = float(t.StartSkill1EnemySuperBoss),
             .Cooldown = t.CooldownSkill1EnemySuperBoss,
             .Action = [this] { return Pounce(); }},
            {.FirstDelay = float(t.StartSkill2EnemySuperBoss),
             .Cooldown = t.CooldownSkill2EnemySuperBoss,
             .Action = [this] { return BreatheFire(); }},
            {.FirstDelay = float(t.StartSkill3EnemySuperBoss),
             .Cooldown = aims + t.CooldownSkill3EnemySuperBoss,
             .Action = [this] { return Trample(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool HasRandomSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine Pounce() {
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
        constexpr float halves = .75f;  // of a flame and of a hero: who stands close fills a wider angle
        float away = std::max(Distance(posLazer->WorldPosition(), GetTargetPosition()), halves);
        float beside = std::asin(halves / away) * DegreesPerRadian;
        sa->Play("Skill2", true);
        RoutineHandle head;
        Run(head, FollowFire());
        Hold turning([head] { head.Kill(); });
        co_await RunBeyondDeath(RotateBeams({.Beam = lazer,
                                             .Origin = posLazer,
                                             .AngleOffset = std::max(t.AlphaLazerSkill2EnemySuperBoss, beside),
                                             .Speed = t.SpeedLazerSkill2EnemySuperBoss,
                                             .DamageFactor = t.PerDmgSkill2EnemySuperBoss,
                                             .Duration = t.ExitLazerSkill2EnemySuperBoss}));
    }

    // He looks where his fire goes.
    Routine FollowFire() {
        for (;; co_await NextStep())
            if (auto* fire = posLazer->FindInChildren<Bullet>())
                FaceTowards(Direction::FromDegrees(fire->Owner().WorldRotation()).X());
    }

    Routine Trample() {
        const GameConfig& t = Tuning();
        RoutineHandle fire;
        Run(fire, LeaveFireTrail({.Flame = frenziedFlame,
                                  .Origin = transFlame,
                                  .Spacing = t.DistanceToCreateFlameSkill3SuperBoss,
                                  .DamageFactor = t.PerDmgSkill3EnemySuperBoss,
                                  .Size = scale,
                                  .Duration = t.TimeFlameSkill3EnemySuperBoss}));
        Hold burning([fire] { fire.Kill(); });
        co_await Charge(
            {.Aim = {alert3Prb, t.LoopTimeSkill3EnemySuperBoss, t.BlinkTimeSkill3EnemySuperBoss, "Skill3_Loop"},
             .Duration = 3,
             .Speed = t.SpeedSkill3EnemySuperBoss,
             .DamageFactor = t.PerDmgSkill3EnemySuperBoss,
             .RunAnimation = "Skill3"});
    }
};
COMPONENT(EnemySuperBoss, Boss)
