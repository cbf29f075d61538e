#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

// An enemy that runs until its first attack and then walks.
class EnemyNurse : public Enemy {
public:
    void StartNewLife() override {
        AnimMove = "MoveFast";
        Enemy::StartNewLife();
        const float runningSpeedFactor = Tuning().EnemyNurse_BuffSpeedIncrease;
        speedBoost = SpeedMove.AddTemporarily(SpeedMove.Base * (runningSpeedFactor - 1));
    }

protected:
    void AttackEvent() override {
        Enemy::AttackEvent();
        AnimMove = "Move";
        speedBoost.Release();
    }

private:
    ScopedHold speedBoost;
};
COMPONENT(EnemyNurse, Enemy);
