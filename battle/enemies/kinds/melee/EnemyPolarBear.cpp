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
        TriggerBlast({.Area = skillPrefab,
                      .Position = posAttack->WorldPosition(),
                      .DamageFactor = Tuning().EnemyPolarBear_AttackDmgMul,
                      .Size = Tuning().EnemyPolarBear_SizeExplodeMul});
    }
};
COMPONENT(EnemyPolarBear, Enemy);
