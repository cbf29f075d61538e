#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

// An enemy that shoots a fan of arrows. The first one flies straight at the target, the others alternate between both
// sides.
class EnemyHunter : public Enemy {
public:
    const Template* bulletHunter = nullptr;
    Object* shootPos = nullptr;
    FIELDS(bulletHunter, shootPos)

protected:
    void AttackEvent() override {
        const GameConfig& config = Tuning();
        Point origin = shootPos->WorldPosition();
        float targetAngle = (GetTargetPosition() - origin).AngleDegrees();
        for (int i = 0; i < config.EnemyHunter_AmountBullet; i++) {
            int side = i % 2 == 1 ? 1 : -1;
            int stepsFromCenter = (i + 1) / 2;
            float angleOffset = config.EnemyHunter_SpreadAngleBullet * float(stepsFromCenter * side);
            Shoot(bulletHunter, origin, targetAngle + angleOffset, config.EnemyHunter_DmgBulletMul,
                  config.EnemyHunter_SpeedBullet);
        }
    }
};
COMPONENT(EnemyHunter, Enemy)
