#include "battle/enemies/bosses/FirstBoss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// A boss that summons wolves, fires slashes, and charges three times in a row. After that, it is stunned for a moment.
class EnemyWerewolfBoss : public FirstBoss {
public:
    const Template *bullet = nullptr, *alert = nullptr;  // a slash, and the warning before a charge
    Object* shoot = nullptr;                             // the claws
    FIELDS(bullet, alert, shoot)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = float(config.StartSkill1EnemyWerewolfBoss),
             .Cooldown = float(config.CooldownSkill1EnemyWerewolfBoss),
             .Action = [this] { return SummonWolves(); }},
            {.FirstUseDelay = float(config.StartSkill2EnemyWerewolfBoss),
             .Cooldown = float(config.CooldownSkill2EnemyWerewolfBoss),
             .Action = [this] { return FireSlashes(); }},
            {.FirstUseDelay = float(config.StartSkill3EnemyWerewolfBoss),
             .Cooldown = float(config.CooldownSkill3EnemyWerewolfBoss),
             .Action = [this] { return ChargeRepeatedly(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    static constexpr int wolfId = 29;

    Routine PerformSignatureMove() override {
        co_await SummonWolves();
        co_await ChargeAtTarget();
        co_await ChargeAtTarget();
    }

    Routine SummonWolves() {
        LoopAnimation("Skill1");
        float remainingTime = float(Tuning().DurationSkill1EnemyWerewolfBoss);
        while (remainingTime > 0) {
            co_await Seconds(Tuning().StepCallWolf);
            SummonWolf();
            remainingTime -= Tuning().StepCallWolf;
        }
    }

    void SummonWolf() {
        const Vec distanceRange = Tuning().RadiusSpawnSkill2EnemyWerewolfBoss;  // belongs to skill 1, despite its name
        SummonEnemies({wolfId}, /*count=*/1, distanceRange);
    }

    Routine FireSlashes() {
        for (int i = 0; i < Tuning().CountSkill2EnemyWerewolfBoss; i++) {
            FaceTarget();
            co_await PlayAttackAnimation("Skill2", [this] { FireSlash(); });
        }
    }

    void FireSlash() {
        RunParallelAction(FireVolleys({.Bullet = bullet,
                                       .Origin = shoot,
                                       .Target = GetTargetPosition(),
                                       .DamageFactor = Tuning().PerDmgSkill2EnemyWerewolfBoss,
                                       .Speed = Tuning().SpeedBulletSkill2EnemyWerewolfBoss}));
    }

    Routine ChargeRepeatedly() {
        for (int i = 0; i < Tuning().CountSkill3EnemyWerewolfBoss; i++) co_await ChargeAtTarget();
        co_await PlayDazedAnimation(Tuning().TimeStunWerewolfBoss);
    }

    Routine ChargeAtTarget() {
        const GameConfig& config = Tuning();
        return Charge({.Aim = {.WarningStrip = alert,
                               .AimDuration = config.TimeAnticipationWerewolfBoss0,
                               .LockDuration = config.TimeAnticipationWerewolfBoss1,
                               .Animation = "Skill3_Start_Loop"},
                       .Duration = 1,
                       .Speed = config.SpeedSkill3WerewolfBoss,
                       .DamageFactor = config.PerDmgSkill3WerewolfBoss,
                       .RunAnimation = "Skill3",
                       .EndAnimation = "Skill3_End"});
    }
};
COMPONENT(EnemyWerewolfBoss, FirstBoss);
