#pragma once
#include "battle/enemies/Enemy.h"

// One bat of a flock. It can be hit as soon as it is there, and only its flock hears of its death.
class EnemyBat : public Enemy {
public:
    Callback<const EnemyDieData&> OnDieEnemy;
    FIELDS(OnDieEnemy)

    void Set() override;

protected:
    Routine Appear() override;
    void TellDeath(EnemyDieData death) override { OnDieEnemy(death); }
};
