#pragma once
#include "content/seasonal/Pizza.h"
#include "engine/world/Template.h"

struct EnemyDieData;

// Spawns the enemies and supply planes of the pizza battle. Killed enemies can drop power-ups.
class ZoneBattleFood : public Component {
public:
    Object *posLeft = nullptr, *posRight = nullptr;  // left and right end of the lanes
    Object *posTop = nullptr, *posBottom = nullptr;  // vertical range of the lanes
    const Template* supportPlane = nullptr;
    FIELDS(posLeft, posRight, posTop, posBottom, supportPlane)

    // Stops spawning and removes all enemies. The removed enemies drop no loot.
    void StopSpawningAndRemoveEnemies();
    void EndGame() { StopSpawningAndRemoveEnemies(); }

protected:
    void OnWake() override;

private:
    void StartSpawning();
    Routine SpawnEnemies(ZoneBattleFoodEntity spawnConfig);
    void SpawnEnemy(int enemyId);
    // Horizontal positions of an enemy that crosses the map. The enemy spawns outside of the screen.
    struct WalkPath {
        float SpawnX, StartX, EndX;
    };
    WalkPath PickRandomWalkPath() const;
    float PickRandomYNearPlayer() const;
    Routine SpawnSupplyPlanes();
    void SpawnSupplyPlane();
    void OnEnemyDied(const EnemyDieData& death);
};
