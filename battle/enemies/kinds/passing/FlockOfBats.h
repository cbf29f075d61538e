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

    // Spawns all bats, makes them fly in `direction`, and removes the flock itself. Without `hp` and `damage`, the bats
    // have the values of the enemy table.
    void SetMove(Direction direction, std::optional<float> hp = {}, std::optional<float> damage = {});

private:
    void SpawnBat(Direction direction, std::optional<float> hp, std::optional<float> damage);
    Point GetRandomSpawnPosition() const;
};
