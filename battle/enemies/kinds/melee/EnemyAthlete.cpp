#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy that stamps on the ground in front of it.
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
                   .Action = [this] { return PlayAttackAnimation("Skill1", [this] { StampOnGround(); }); }}};
    }
    void TelePort(Point position) override {
        SkilledEnemy::TelePort(position);
        Skill& stamp = Skills.front();
        stamp.StartCooldown(stamp.Cooldown);
    }

private:
    void StampOnGround() {
        TriggerBlast(effSkill1, transEffRumbling->WorldPosition(), Tuning().PerDmgSkillEnemyAthlete);
    }
};
COMPONENT(EnemyAthlete, SkilledEnemy)
