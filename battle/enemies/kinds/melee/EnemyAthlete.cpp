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
        Skills = {{.FirstDelay = float(Tuning().StartSkill1EnemyAthlete),
                   .Cooldown = Tuning().CooldownSkill1EnemyAthlete,
                   .Condition = [this] { return CanAttack(); },
                   .Action = [this] { return PlayAttack("Skill1", [this] { Stamp(); }); }}};
    }
    void TelePort(Point position) override {
        SkilledEnemy::TelePort(position);
        Skill& stamp = Skills.front();
        stamp.StartCooldown(stamp.Cooldown);
    }

private:
    void Stamp() { TriggerBlast(effSkill1, transEffRumbling->WorldPosition(), Tuning().PerDmgSkillEnemyAthlete); }
};
COMPONENT(EnemyAthlete, SkilledEnemy)
