#pragma once
#include "content/battle/Enemy.h"
#include "engine/world/Object.h"
#include "engine/world/Template.h"

// A flock of bats that flies across the screen in a straight line and then despawns.
class FlockOfBats : public Component {
public:
    const Template* enemyBatPrefab = nullptr;
    int enemyId = BatId;
    int batNumber = 6;
    float circleRadius = 1;  // radius of the area where the bats spawn
    float moveSpeed = 5;
    FIELDS(enemyBatPrefab, enemyId, batNumber, circleRadius, moveSpeed)

    // Spawns all bats and makes them fly in `direction`. By default, the bats have the health and damage that the enemy
    // table defines. Values above 0 for `hp` and `damage` replace them.
    void SetMove(Direction direction, float hp = 0, float damage = 0);

private:
    void SpawnBat(Direction direction, float hp, float damage);
    Point GetRandomSpawnPosition() const;
};
