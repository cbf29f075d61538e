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
            {.First = float(t.StartSkill1EnemySuperBoss),
             .Cooldown = t.CooldownSkill1EnemySuperBoss,
             .Do = [this] { return Pounce(); }},
            {.First = float(t.StartSkill2EnemySuperBoss),
             .Cooldown = t.CooldownSkill2EnemySuperBoss,
             .Do = [this] { return BreatheFire(); }},
            {.First = float(t.StartSkill3EnemySuperBoss),
             .Cooldown = aims + t.CooldownSkill3EnemySuperBoss,
             .Do = [this] { return Trample(); }},
        };
    }
    bool IsLinedUp() const override { return IsBeside(2); }
    bool HasOwnPace() const override { return false; }
    bool MayTelePort() const override { return false; }

private:
    Routine Pounce() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill1,
                     .Power = Tuning().PerDmgSkill1EnemySuperBoss,
                     .Size = scale,
                     .Above = Tuning().DelaySkill1EnemySuperBoss,
                     .Up = "Skill1_Start",
                     .Down = "Skill1_End"});
    }

    Routine BreatheFire() {
        const GameConfig& t = Tuning();
        constexpr float halves = .75f;  // of a flame and of a hero: who stands close fills a wider angle
        float away = std::max(Distance(posLazer->WorldPosition(), Target()), halves);
        float beside = std::asin(halves / away) * DegreesPerRadian;
        sa->Play("Skill2", true);
        RoutineHandle head;
        Run(head, FollowFire());
        Hold turning([head] { head.Kill(); });
        co_await Unleash(Turn({.What = lazer,
                               .From = posLazer,
                               .Past = std::max(t.AlphaLazerSkill2EnemySuperBoss, beside),
                               .Speed = t.SpeedLazerSkill2EnemySuperBoss,
                               .Power = t.PerDmgSkill2EnemySuperBoss,
                               .Lasts = t.ExitLazerSkill2EnemySuperBoss}));
    }

    // He looks where his fire goes.
    Routine FollowFire() {
        for (;; co_await NextStep())
            if (auto* fire = posLazer->FindInChildren<Bullet>())
                LookTo(Direction::FromDegrees(fire->Owner().WorldRotation()).X());
    }

    Routine Trample() {
        const GameConfig& t = Tuning();
        RoutineHandle fire;
        Run(fire, LeaveFire({.Flame = frenziedFlame,
                             .From = transFlame,
                             .Every = t.DistanceToCreateFlameSkill3SuperBoss,
                             .Power = t.PerDmgSkill3EnemySuperBoss,
                             .Size = scale,
                             .Lasts = t.TimeFlameSkill3EnemySuperBoss}));
        Hold burning([fire] { fire.Kill(); });
        co_await Charge(
            {.Aim = {alert3Prb, t.LoopTimeSkill3EnemySuperBoss, t.BlinkTimeSkill3EnemySuperBoss, "Skill3_Loop"},
             .Lasts = 3,
             .Speed = t.SpeedSkill3EnemySuperBoss,
             .Power = t.PerDmgSkill3EnemySuperBoss,
             .Runs = "Skill3"});
    }
};
COMPONENT(EnemySuperBoss, Boss)
