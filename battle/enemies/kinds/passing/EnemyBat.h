#pragma once
#include "battle/enemies/Enemy.h"

// A single bat of a flock. It can be hit while it appears. Its death is not posted.
class EnemyBat : public Enemy {
public:
    void Set() override;

protected:
    Routine PlaySpawnAnimation() override;
    void PostDeathEvent(EnemyDieData) override {}
};
