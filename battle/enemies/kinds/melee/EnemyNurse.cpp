#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

// Rushes up, and is out of breath after the first blow.
class EnemyNurse : public Enemy {
public:
    void Set() override {
        AnimMove = "MoveFast";
        Enemy::Set();
        rush = SpeedMove.Boost(SpeedMove.Base * (Tuning().EnemyNurse_BuffSpeedIncrease - 1));
    }

protected:
    void AttackEvent() override {
        Enemy::AttackEvent();
        AnimMove = "Move";
        rush.Release();
    }

private:
    Hold rush;
};
COMPONENT(EnemyNurse, Enemy)
