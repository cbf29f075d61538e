#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// Crouches from time to time and shoots forward to where the hero stands. Elites show the way first.
class DashingEnemy : public SkilledEnemy {
public:
    const Template* alert = nullptr;
    FIELDS(alert)

    // Once it runs nothing but a wall stops it.
    void Freeze(const IceData& ice) override {
        if (!IsDashing()) SkilledEnemy::Freeze(ice);
    }
    void Stun(const StunData& stun) override {
        if (!IsDashing()) SkilledEnemy::Stun(stun);
    }

protected:
    struct Dash {
        float First = 0, Cooldown = 0, Lasts = 0, Power = 0, Speed = 0;
    };
    virtual Dash Numbers() const { return {}; }

    void OnWake() override {
        Skills = {{.First = Numbers().First, .Cooldown = Numbers().Cooldown, .Do = [this] {
                       return Charge({.Aim = {alert, alert ? .6f : 0, .4f, "Warning"},
                                      .Lasts = Numbers().Lasts,
                                      .Speed = Numbers().Speed,
                                      .Power = Numbers().Power,
                                      .Runs = "Dash"});
                   }}};
    }
    void GetData() override {
        SkilledEnemy::GetData();
        SpeedMove.Base = Entity->SpeedMove;
    }

private:
    bool IsDashing() const { return sa->Move() == "Dash"; }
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
