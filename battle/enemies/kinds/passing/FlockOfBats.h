#pragma once
#include <optional>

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

    struct BatParams {
        Direction FlightDirection;
        std::optional<float> Health, Damage;  // by default, those of the enemy table
    };
    // Spawns all bats, which then fly on their own, and removes the flock itself.
    void ReleaseBats(const BatParams& params);
    void SetMove(Direction direction) { ReleaseBats({.FlightDirection = direction}); }

private:
    void SpawnBat(const BatParams& params);
    int BatCount() const { return batNumber; }
    Point GetRandomSpawnPosition() const;
};
