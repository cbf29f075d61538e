#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// Jumps onto the hero from anywhere.
class EnemyWrestler : public SkilledEnemy {
public:
    const Template *alertPrb = nullptr, *effSkill3 = nullptr;
    FIELDS(alertPrb, effSkill3)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {{.First = t.EnemyWrestler_StartSkill1,
                   .Cooldown = t.EnemyWrestler_CooldownSkill1,
                   .Do = [this] { return Pounce(); },
                   .RestsAfter = true}};
    }
    bool IsLinedUp() const override { return IsBeside(2); }

private:
    Routine Pounce() {
        return Leap({.Marker = alertPrb,
                     .Blast = effSkill3,
                     .Power = Tuning().EnemyWrestler_DmgMulSkill1,
                     .Above = Tuning().EnemyWrestler_DelayAfterJumpSkill1,
                     .Up = "Skill_Start",
                     .Down = "Skill_End"});
    }
};
COMPONENT(EnemyWrestler, SkilledEnemy)
