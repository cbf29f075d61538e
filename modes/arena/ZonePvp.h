#pragma once
#include "content/arena/Arena.h"
#include "engine/world/Object.h"

// Spawns the monsters of the arena. Each wave spawns without end once it has started. All waves share one limit, the
// largest of all started waves.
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
    // Returns the total capacity that living monsters use. Counts them each time, because monsters can also disappear
    // without an event.
    static int GetUsedCapacity();
};
