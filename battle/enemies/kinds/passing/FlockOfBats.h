#pragma once
#include "content/battle/Enemy.h"
#include "engine/world/Object.h"
#include "engine/world/Template.h"

// Bats that fly together straight across what is seen, and are gone when they have left it.
class FlockOfBats : public Component {
public:
    const Template* enemyBatPrefab = nullptr;
    int enemyId = BatId;
    int batNumber = 6;
    float circleRadius = 1;  // in which they come up
    float moveSpeed = 5;
    FIELDS(enemyBatPrefab, enemyId, batNumber, circleRadius, moveSpeed)

    // They set out from where the flock is. Without numbers of their own they are as strong as their kind.
    void SetMove(Direction direction, float hp = 0, float damage = 0);
};
