#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that summons wolves, fires slashes, and charges three times in a row. After that, it is stunned for a moment.
class EnemyWerewolfBoss : public Boss {
public:
    const Template *bullet = nullptr, *alert = nullptr;
    Object* shoot = nullptr;
    FIELDS(bullet, alert, shoot)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = float(t.StartSkill1EnemyWerewolfBoss),
             .Cooldown = float(t.CooldownSkill1EnemyWerewolfBoss),
             .Action = [this] { return SummonWolves(); }},
            {.FirstDelay = float(t.StartSkill2EnemyWerewolfBoss),
             .Cooldown = float(t.CooldownSkill2EnemyWerewolfBoss),
             .Action = [this] { return FireSlashes(); }},
            {.FirstDelay = float(t.StartSkill3EnemyWerewolfBoss),
             .Cooldown = float(t.CooldownSkill3EnemyWerewolfBoss),
             .Action = [this] { return ChargeRepeatedly(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool HasRandomSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    static constexpr int wolfId = 29;

    Routine SummonWolves() {
        const GameConfig& t = Tuning();
        sa->Play("Skill1", true);
        for (float remaining = float(t.DurationSkill1EnemyWerewolfBoss); remaining > 0; remaining -= t.StepCallWolf) {
            co_await Seconds(t.StepCallWolf);
            SummonEnemies({wolfId}, 1, t.RadiusSpawnSkill2EnemyWerewolfBoss);
        }
    }

    Routine FireSlashes() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.CountSkill2EnemyWerewolfBoss; i++) {
            FaceTarget();
            co_await PlayAttack("Skill2", [this, &t] {
                RunParallelAction(Fire({.Bullet = bullet,
                                        .Origin = shoot,
                                        .Target = GetTargetPosition(),
                                        .DamageFactor = t.PerDmgSkill2EnemyWerewolfBoss,
                                        .Speed = t.SpeedBulletSkill2EnemyWerewolfBoss}));
            });
        }
    }

    Routine ChargeRepeatedly() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.CountSkill3EnemyWerewolfBoss; i++)
            co_await Charge({.Aim = {.Strip = alert,
                                     .AimDuration = t.TimeAnticipationWerewolfBoss0,
                                     .LockDuration = t.TimeAnticipationWerewolfBoss1,
                                     .Animation = "Skill3_Start_Loop"},
                             .Duration = 1,
                             .Speed = t.SpeedSkill3WerewolfBoss,
                             .DamageFactor = t.PerDmgSkill3WerewolfBoss,
                             .RunAnimation = "Skill3",
                             .EndAnimation = "Skill3_End"});
        co_await StandDazed(t.TimeStunWerewolfBoss);
    }
};
COMPONENT(EnemyWerewolfBoss, Boss)
