#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that charges at the hero and stamps on heroes close to it. At half health, the boss catches fire, runs faster
// and leaves flames behind.
class EnemyBullBoss : public Boss {
public:
    const Template *alert = nullptr, *effSkill2 = nullptr, *frenziedFlame = nullptr;
    Object *transSkill2 = nullptr, *transFlame = nullptr;  // positions of the stamp and of the flames
    FIELDS(alert, effSkill2, frenziedFlame, transSkill2, transFlame)

    void Set() override {
        speedBoost.Release();
        sa->SetSkin("Skin_0");
        sa->EventReached.Clear();  // removes the inactive listener of the previous life
        sa->EventReached.Connect(*this, &EnemyBullBoss::ChangeSkin);
        Boss::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        float aimDuration = t.TimeAnticipationBullBoss0 + t.TimeAnticipationBullBoss1;
        Skills = {
            {.FirstDelay = float(t.StartSkill1EnemyBullBoss),
             .Cooldown = aimDuration + t.CooldownSkill1EnemyBullBoss,
             .Action = [this] { return ChargeAtTarget(); }},
            {.FirstDelay = float(t.StartSkill2EnemyBullBoss),
             .Cooldown = t.CooldownSkill2EnemyBullBoss,
             .Condition = [this] { return IsInRange(); },
             .Action = [this] { return PlayAttack("Skill2", [this] { StampOnGround(); }); }},
            {.Condition = [this] { return !speedBoost && Hp <= MaxHp / 2; },
             .Action = [this] { return StartBurning(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool HasRandomSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }
    void CleanUp() override {
        Boss::CleanUp();
        sa->SetSkin("Skin_0");
    }

private:
    Routine ChargeAtTarget() {
        const GameConfig& t = Tuning();
        co_await Charge({.Aim = {.Strip = alert,
                                 .AimDuration = t.TimeAnticipationBullBoss0,
                                 .LockDuration = t.TimeAnticipationBullBoss1},
                         .Duration = 1.6f,
                         .Speed = t.SpeedSkill1BullBoss,
                         .DamageFactor = t.PerDmgSkill1EnemyBullBoss});
        if (!HasHitWall) co_return;
        co_await StandDazed(t.TimeStunBullBossSkill1BullBoss);
    }

    void StampOnGround() { TriggerBlast(effSkill2, transSkill2->WorldPosition(), Tuning().PerDmgSkill2EnemyBullBoss); }

    Routine StartBurning() {
        speedBoost = SpeedMove.Boost(SpeedMove.Base * Tuning().PerSpeedIncreaseSkill3);
        co_await sa->Play("Transform");
        const GameConfig& t = Tuning();
        RunParallelAction(LeaveFireTrail({.Flame = frenziedFlame,
                                          .Origin = transFlame,
                                          .Spacing = t.DistanceToCreateFlameSkill3BullBoss,
                                          .DamageFactor = t.PerDmgSkill3EnemyBullBoss,
                                          .Size = scale,
                                          .Duration = t.TimeFlameSkill3EnemyBullBoss}));
    }

    // Switches between the normal and the burning skin when the animation reaches an event named "0" or "1".
    void ChangeSkin(const std::string& event) {
        if (event == "0" || event == "1") sa->SetSkin("Skin_" + event);
    }

    Hold speedBoost;
};
COMPONENT(EnemyBullBoss, Boss)
