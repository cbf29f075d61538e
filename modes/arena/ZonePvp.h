#pragma once
#include "content/arena/Arena.h"
#include "engine/world/Object.h"

// Spawns the monsters of the arena. Once a wave has started, it spawns monsters until the match ends. All started waves
// share the largest of their limits.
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
    // Returns the total capacity of the living monsters. Counts them in each call, because monsters can disappear
    // without an event.
    static int GetUsedCapacity();
};
