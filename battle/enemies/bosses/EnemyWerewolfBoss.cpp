#include "battle/enemies/bosses/Boss.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Howls for his pack, sends the wind of his claws through all that stands before him, and runs down the hero three
// times in a row. Then he needs a moment.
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
             .Action = [this] { return Howl(); }},
            {.FirstDelay = float(t.StartSkill2EnemyWerewolfBoss),
             .Cooldown = float(t.CooldownSkill2EnemyWerewolfBoss),
             .Action = [this] { return Slash(); }},
            {.FirstDelay = float(t.StartSkill3EnemyWerewolfBoss),
             .Cooldown = float(t.CooldownSkill3EnemyWerewolfBoss),
             .Action = [this] { return Rush(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool HasRandomSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    static constexpr int wolf = 29;

    Routine Howl() {
        const GameConfig& t = Tuning();
        sa->Play("Skill1", true);
        for (float left = float(t.DurationSkill1EnemyWerewolfBoss); left > 0; left -= t.StepCallWolf) {
            co_await Seconds(t.StepCallWolf);
            SummonEnemies({wolf}, 1, t.RadiusSpawnSkill2EnemyWerewolfBoss);
        }
    }

    Routine Slash() {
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

    Routine Rush() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.CountSkill3EnemyWerewolfBoss; i++)
            co_await Charge(
                {.Aim = {alert, t.TimeAnticipationWerewolfBoss0, t.TimeAnticipationWerewolfBoss1, "Skill3_Start_Loop"},
                 .Duration = 1,
                 .Speed = t.SpeedSkill3WerewolfBoss,
                 .DamageFactor = t.PerDmgSkill3WerewolfBoss,
                 .RunAnimation = "Skill3",
                 .EndAnimation = "Skill3_End"});
        co_await StandDazed(t.TimeStunWerewolfBoss);
    }
};
COMPONENT(EnemyWerewolfBoss, Boss)
