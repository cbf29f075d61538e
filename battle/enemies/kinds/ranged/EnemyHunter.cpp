#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

// Looses a fan of arrows: one straight at the hero, the others beside it, left and right in turn.
class EnemyHunter : public Enemy {
public:
    const Template* bulletHunter = nullptr;
    Object* shootPos = nullptr;
    FIELDS(bulletHunter, shootPos)

protected:
    void AttackEvent() override {
        const GameConfig& t = Tuning();
        Point from = shootPos->WorldPosition();
        float straight = (GetTargetPosition() - from).AngleDegrees();
        for (int i = 0; i < t.EnemyHunter_AmountBullet; i++) {
            float aside = t.EnemyHunter_SpreadAngleBullet * float((i + 1) / 2 * (i % 2 ? 1 : -1));
            Shoot(bulletHunter, from, straight + aside, t.EnemyHunter_DmgBulletMul, t.EnemyHunter_SpeedBullet);
        }
    }
};
COMPONENT(EnemyHunter, Enemy)
