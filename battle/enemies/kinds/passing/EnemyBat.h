#pragma once
#include "battle/enemies/Enemy.h"

// One bat of a flock. It can be hit as soon as it is there, and nobody hears of its death.
class EnemyBat : public Enemy {
public:
    void Set() override;

protected:
    Routine Appear() override;
    void PostDeath(EnemyDieData) override {}
};
