#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// Crouches from time to time and shoots forward to where the hero stands.
class DashingEnemy : public SkilledEnemy {
protected:
    struct Dash {
        float First, Cooldown, Lasts, Power, Speed;
    };
    explicit DashingEnemy(const Dash& d) {
        Charging how{
            .Waits = .4f, .Lasts = d.Lasts, .Speed = d.Speed, .Power = d.Power, .Warns = "Warning", .Runs = "Dash"};
        Skills = {{.First = d.First, .Cooldown = d.Cooldown, .Do = [this, how] { return Charge(how); }}};
    }
};

class EnemyWolf : public DashingEnemy {
public:
    EnemyWolf()
        : DashingEnemy({Tuning().StartSkillEnemyWolf, Tuning().CooldownSkillEnemyWolf, Tuning().TimeDashEnemyWolf,
                        Tuning().PerDmgSkillEnemyWolf, Tuning().SpeedSkillEnemyWolf}) {}
};
class EnemyPig : public DashingEnemy {
public:
    EnemyPig()
        : DashingEnemy({Tuning().EnemyPig_StartSkill, Tuning().EnemyPig_CooldownSkill, Tuning().EnemyPig_TimeDash,
                        Tuning().EnemyPig_PerDmgSkill, Tuning().EnemyPig_SpeedSkill}) {}
};
COMPONENT(EnemyWolf, SkilledEnemy)
COMPONENT(EnemyPig, SkilledEnemy)
COMPONENT_AS(EnemyHussy, EnemyWolf)
