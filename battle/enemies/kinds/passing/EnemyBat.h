#pragma once
#include "battle/enemies/Enemy.h"

// A single bat of a flock. It can be hit while its spawn animation plays. Its death does not trigger the event
// `DieEnemy`, so it does not count as a kill.
class EnemyBat : public Enemy {
public:
    void StartNewLife() override;

protected:
    Routine PlaySpawnAnimation() override;
    void PostDeathEvent(EnemyDieData) override {}
};
