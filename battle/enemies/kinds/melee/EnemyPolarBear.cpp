#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

// An enemy whose attacks also cause a blast.
class EnemyPolarBear : public Enemy {
public:
    Object* posAttack = nullptr;
    const Template* skillPrefab = nullptr;
    FIELDS(posAttack, skillPrefab)

protected:
    void AttackEvent() override {
        Enemy::AttackEvent();
        AimAtTarget();
        TriggerBlast(skillPrefab, posAttack->WorldPosition(), Tuning().EnemyPolarBear_AttackDmgMul,
                     Tuning().EnemyPolarBear_SizeExplodeMul);
    }
};
COMPONENT(EnemyPolarBear, Enemy)
