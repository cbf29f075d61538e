#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// From time to time it shoots forward to where the hero stands. Only an elite shows the way first.
class DashingEnemy : public SkilledEnemy {
public:
    const Template* alert = nullptr;  // the strip of an elite
    FIELDS(alert)

protected:
    struct Dash {
        float First = 0, Cooldown = 0, Lasts = 0, Power = 0, Speed = 0;
    };
    virtual Dash Numbers() const { return {}; }

    void OnWake() override {
        Skills = {{.FirstDelay = Numbers().First, .Cooldown = Numbers().Cooldown, .Action = [this] { return Rush(); }}};
    }
    bool HasRandomSpeed() const override { return false; }

private:
    // Once it runs nothing but a wall stops it.
    Routine Rush() {
        Hold unstopped = BlockFreezeAndStun();
        Dash dash = Numbers();
        co_await Charge({.Aim = {.Strip = alert, .AimDuration = .6f, .LockDuration = .4f},
                         .Duration = dash.Lasts,
                         .Speed = dash.Speed,
                         .DamageFactor = dash.Power,
                         .RunAnimation = "Dash"});
    }
};
COMPONENT(DashingEnemy, SkilledEnemy)

class EnemyWolf : public DashingEnemy {
    Dash Numbers() const override {
        const GameConfig& t = Tuning();
        return {t.StartSkillEnemyWolf, t.CooldownSkillEnemyWolf, t.TimeDashEnemyWolf, t.PerDmgSkillEnemyWolf,
                t.SpeedSkillEnemyWolf};
    }
};
class EnemyPig : public DashingEnemy {
    Dash Numbers() const override {
        const GameConfig& t = Tuning();
        return {t.EnemyPig_StartSkill, t.EnemyPig_CooldownSkill, t.EnemyPig_TimeDash, t.EnemyPig_PerDmgSkill,
                t.EnemyPig_SpeedSkill};
    }
};
COMPONENT(EnemyWolf, DashingEnemy)
COMPONENT(EnemyPig, DashingEnemy)
COMPONENT_AS(EnemyHussy, EnemyWolf)
