#pragma once
#include "engine/world/Object.h"

// Base class for spawners that add enemies to the waves of a level. They pause with the battle and stop at the end of
// each level.
class LevelSpawner : public Component {
protected:
    void OnWake() override;
    // Spawns enemies during one level. The routine is stopped when the level ends.
    virtual Routine SpawnDuringLevel() = 0;

private:
    void StartSpawning();
    void StopSpawning() { spawning.Kill(); }

    RoutineHandle spawning;
};
