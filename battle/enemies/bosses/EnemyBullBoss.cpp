#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Aims for a long time and then runs down all in his way; who stands near is stamped on. Half dead he catches fire: he
// is faster, and the ground burns where he went.
class EnemyBullBoss : public Boss {
public:
    const Template *alert = nullptr, *effSkill2 = nullptr, *frenziedFlame = nullptr;
    Object *transSkill2 = nullptr, *transFlame = nullptr;  // where he stamps, and where it burns
    FIELDS(alert, effSkill2, frenziedFlame, transSkill2, transFlame)

    void Set() override {
        faster.Release();
        sa->SetSkin("Skin_0");
        sa->EventReached.Clear();  // what was bound in an earlier life is deaf
        sa->EventReached.Connect(*this, &EnemyBullBoss::ChangeSkin);
        Boss::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        float aims = t.TimeAnticipationBullBoss0 + t.TimeAnticipationBullBoss1;
        Skills = {
            {.FirstDelay = float(t.StartSkill1EnemyBullBoss),
             .Cooldown = aims + t.CooldownSkill1EnemyBullBoss,
             .Action = [this] { return Rush(); }},
            {.FirstDelay = float(t.StartSkill2EnemyBullBoss),
             .Cooldown = t.CooldownSkill2EnemyBullBoss,
             .Condition = [this] { return IsInRange(); },
             .Action = [this] { return PlayAttack("Skill2", [this] { Stamp(); }); }},
            {.Condition = [this] { return !faster && Hp <= MaxHp / 2; }, .Action = [this] { return CatchFire(); }},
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
    Routine Rush() {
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

    void Stamp() { TriggerBlast(effSkill2, transSkill2->WorldPosition(), Tuning().PerDmgSkill2EnemyBullBoss); }

    Routine CatchFire() {
        faster = SpeedMove.Boost(SpeedMove.Base * Tuning().PerSpeedIncreaseSkill3);
        co_await sa->Play("Transform");
        const GameConfig& t = Tuning();
        RunParallelAction(LeaveFireTrail({.Flame = frenziedFlame,
                                          .Origin = transFlame,
                                          .Spacing = t.DistanceToCreateFlameSkill3BullBoss,
                                          .DamageFactor = t.PerDmgSkill3EnemyBullBoss,
                                          .Size = scale,
                                          .Duration = t.TimeFlameSkill3EnemyBullBoss}));
    }

    // The change flickers between his two looks.
    void ChangeSkin(const std::string& event) {
        if (event == "0" || event == "1") sa->SetSkin("Skin_" + event);
    }

    Hold faster;
};
COMPONENT(EnemyBullBoss, Boss)
