#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// Stamps before his feet.
class EnemyAthlete : public SkilledEnemy {
public:
    const Template* effSkill1 = nullptr;
    Object* transEffRumbling = nullptr;
    FIELDS(effSkill1, transEffRumbling)

protected:
    void OnWake() override {
        Skills = {{.First = float(Tuning().StartSkill1EnemyAthlete),
                   .Cooldown = Tuning().CooldownSkill1EnemyAthlete,
                   .Wanted = [this] { return CanAttack(); },
                   .Do = [this] { return Swing("Skill1", [this] { Stamp(); }); }}};
    }
    void TelePort(Point to) override {
        SkilledEnemy::TelePort(to);
        Skill& stamp = Skills.front();
        stamp.Rest(stamp.Cooldown);
    }

private:
    void Stamp() { Blast(effSkill1, transEffRumbling->WorldPosition(), Tuning().PerDmgSkillEnemyAthlete); }
};
COMPONENT(EnemyAthlete, SkilledEnemy)
