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
        const Point bowPosition = shootPos->WorldPosition();
        const float targetAngle = (GetTargetPosition() - bowPosition).AngleDegrees();
        for (int i = 0; i < Tuning().EnemyHunter_AmountBullet; i++)
            Shoot({.Bullet = bulletHunter,
                   .Origin = bowPosition,
                   .Angle = targetAngle + GetAngleOffset(i),
                   .DamageFactor = Tuning().EnemyHunter_DmgBulletMul,
                   .Speed = Tuning().EnemyHunter_SpeedBullet});
    }

private:
    // Returns 0 for the first arrow. The others alternate between left and right.
    static float GetAngleOffset(int arrowIndex) {
        const int side = arrowIndex % 2 == 1 ? 1 : -1;
        const int stepsFromCenter = (arrowIndex + 1) / 2;
        return Tuning().EnemyHunter_SpreadAngleBullet * float(stepsFromCenter * side);
    }
};
COMPONENT(EnemyHunter, Enemy);
