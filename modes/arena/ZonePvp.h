#pragma once
#include "content/arena/Arena.h"
#include "engine/world/Object.h"

// Spawns the monsters of the arena. Each wave starts after a delay and continues until the match ends.
class ZonePvp : public Component {
public:
    // Removes all monsters without killing them.
    void Clear();

protected:
    void OnWake() override;
    void LateUpdate() override;

private:
    void RunGame();
    Routine SpawnWave(WavePvpEntity wave);
    void SpawnEnemy(int enemyId);
    // Returns how much of the spawn limit the living monsters use. Strong monsters use more of the limit than weak
    // ones.
    static int GetUsedSpawnCapacity();
};
