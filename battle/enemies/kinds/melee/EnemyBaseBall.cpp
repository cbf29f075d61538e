#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// Each blow of his bat makes the ground burst; now and then he strikes three times in a row.
class EnemyBaseBall : public SkilledEnemy {
public:
    const Template* skillPrefab = nullptr;
    Object* posAttack = nullptr;
    FIELDS(skillPrefab, posAttack)

protected:
    void OnWake() override {
        Skills = {{.FirstDelay = Tuning().EnemyBaseBall_DelaySkillOnStart,
                   .Cooldown = Tuning().EnemyBaseBall_CooldownSkill,
                   .Condition = [this] { return CanAttack(); },
                   .Action = [this] { return Volley(); },
                   .CooldownStartsAtEnd = true}};
    }
    void AttackEvent() override {
        Enemy::AttackEvent();
        Burst();
    }

private:
    Routine Volley() {
        for (int i = 0; i < Tuning().EnemyBaseBall_AttackCount; i++) co_await PlayAttack("Skill", [this] { Burst(); });
    }
    void Burst() {
        AimAtTarget();
        TriggerBlast(skillPrefab, posAttack->WorldPosition(), Tuning().EnemyBaseBall_AttackDmgMul,
                     Tuning().EnemyBaseBall_SizeExplodeMul);
    }
};
COMPONENT(EnemyBaseBall, SkilledEnemy)
