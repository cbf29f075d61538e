#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

// Its paw makes the ground burst.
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
