#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy whose attacks also cause a blast. Its skill attacks several times in a row.
class EnemyBaseBall : public SkilledEnemy {
public:
    const Template* skillPrefab = nullptr;
    Object* posAttack = nullptr;
    FIELDS(skillPrefab, posAttack)

protected:
    void OnWake() override {
        Skills = {{.FirstUseDelay = Tuning().EnemyBaseBall_DelaySkillOnStart,
                   .Cooldown = Tuning().EnemyBaseBall_CooldownSkill,
                   .Condition = [this] { return CanAttack(); },
                   .Action = [this] { return AttackRepeatedly(); },
                   .CooldownStartsAfterSkill = true}};
    }
    void AttackEvent() override {
        Enemy::AttackEvent();
        TriggerGroundBlast();
    }

private:
    Routine AttackRepeatedly() {
        for (int i = 0; i < Tuning().EnemyBaseBall_AttackCount; i++)
            co_await PlayAttackAnimation("Skill", [this] { TriggerGroundBlast(); });
    }
    void TriggerGroundBlast() {
        AimAtTarget();
        TriggerBlast({.Area = skillPrefab,
                      .Position = posAttack->WorldPosition(),
                      .DamageFactor = Tuning().EnemyBaseBall_AttackDmgMul,
                      .Size = Tuning().EnemyBaseBall_SizeExplodeMul});
    }
};
COMPONENT(EnemyBaseBall, SkilledEnemy);
