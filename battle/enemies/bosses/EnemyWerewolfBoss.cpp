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
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = float(config.StartSkill1EnemyWerewolfBoss),
             .Cooldown = float(config.CooldownSkill1EnemyWerewolfBoss),
             .Action = [this] { return SummonWolves(); }},
            {.FirstDelay = float(config.StartSkill2EnemyWerewolfBoss),
             .Cooldown = float(config.CooldownSkill2EnemyWerewolfBoss),
             .Action = [this] { return FireSlashes(); }},
            {.FirstDelay = float(config.StartSkill3EnemyWerewolfBoss),
             .Cooldown = float(config.CooldownSkill3EnemyWerewolfBoss),
             .Action = [this] { return ChargeRepeatedly(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    static constexpr int wolfId = 29;

    Routine SummonWolves() {
        const GameConfig& config = Tuning();
        LoopAnimation("Skill1");
        for (float remaining = float(config.DurationSkill1EnemyWerewolfBoss); remaining > 0;
             remaining -= config.StepCallWolf) {
            co_await Seconds(config.StepCallWolf);
            SummonEnemies({wolfId}, 1, config.RadiusSpawnSkill2EnemyWerewolfBoss);
        }
    }

    Routine FireSlashes() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.CountSkill2EnemyWerewolfBoss; i++) {
            FaceTarget();
            co_await PlayAttackAnimation("Skill2", [this, &config] {
                RunParallelAction(FireVolleys({.Bullet = bullet,
                                               .Origin = shoot,
                                               .Target = GetTargetPosition(),
                                               .DamageFactor = config.PerDmgSkill2EnemyWerewolfBoss,
                                               .Speed = config.SpeedBulletSkill2EnemyWerewolfBoss}));
            });
        }
    }

    Routine ChargeRepeatedly() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.CountSkill3EnemyWerewolfBoss; i++)
            co_await Charge({.Aim = {.Strip = alert,
                                     .AimDuration = config.TimeAnticipationWerewolfBoss0,
                                     .LockDuration = config.TimeAnticipationWerewolfBoss1,
                                     .Animation = "Skill3_Start_Loop"},
                             .Duration = 1,
                             .Speed = config.SpeedSkill3WerewolfBoss,
                             .DamageFactor = config.PerDmgSkill3WerewolfBoss,
                             .RunAnimation = "Skill3",
                             .EndAnimation = "Skill3_End"});
        co_await PlayDazedAnimation(config.TimeStunWerewolfBoss);
    }
};
COMPONENT(EnemyWerewolfBoss, Boss)
