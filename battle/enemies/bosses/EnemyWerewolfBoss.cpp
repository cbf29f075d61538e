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
            {.First = float(t.StartSkill1EnemyWerewolfBoss),
             .Cooldown = float(t.CooldownSkill1EnemyWerewolfBoss),
             .Do = [this] { return Howl(); }},
            {.First = float(t.StartSkill2EnemyWerewolfBoss),
             .Cooldown = float(t.CooldownSkill2EnemyWerewolfBoss),
             .Do = [this] { return Slash(); }},
            {.First = float(t.StartSkill3EnemyWerewolfBoss),
             .Cooldown = float(t.CooldownSkill3EnemyWerewolfBoss),
             .Do = [this] { return Rush(); }},
        };
    }
    bool IsLinedUp() const override { return IsBeside(2); }
    bool HasOwnPace() const override { return false; }
    bool MayTelePort() const override { return false; }

private:
    static constexpr int wolf = 29;

    Routine Howl() {
        const GameConfig& t = Tuning();
        sa->Play("Skill1", true);
        for (float left = float(t.DurationSkill1EnemyWerewolfBoss); left > 0; left -= t.StepCallWolf) {
            co_await Seconds(t.StepCallWolf);
            Call({wolf}, 1, t.RadiusSpawnSkill2EnemyWerewolfBoss);
        }
    }

    Routine Slash() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.CountSkill2EnemyWerewolfBoss; i++) {
            FaceTarget();
            co_await Swing("Skill2", [this, &t] {
                ActBeside(Fire({.What = bullet,
                                .From = shoot,
                                .Towards = Target(),
                                .Power = t.PerDmgSkill2EnemyWerewolfBoss,
                                .Speed = t.SpeedBulletSkill2EnemyWerewolfBoss}));
            });
        }
    }

    Routine Rush() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.CountSkill3EnemyWerewolfBoss; i++)
            co_await Charge(
                {.Aim = {alert, t.TimeAnticipationWerewolfBoss0, t.TimeAnticipationWerewolfBoss1, "Skill3_Start_Loop"},
                 .Lasts = 1,
                 .Speed = t.SpeedSkill3WerewolfBoss,
                 .Power = t.PerDmgSkill3WerewolfBoss,
                 .Runs = "Skill3",
                 .Ends = "Skill3_End"});
        co_await Daze(t.TimeStunWerewolfBoss);
    }
};
COMPONENT(EnemyWerewolfBoss, Boss)
