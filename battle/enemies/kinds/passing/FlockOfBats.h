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

    // Spawns the bats at the flock's position. `hp` and `damage` replace the values from the table; 0 = no change.
    void SetMove(Direction direction, float hp = 0, float damage = 0);

private:
    Point GetRandomSpawnPosition() const;
};
