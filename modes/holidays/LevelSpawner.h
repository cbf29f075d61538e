#pragma once
#include "engine/world/Object.h"

// Sends enemies of its own beside the waves, from the start of each level to its end. It waits while the battle does.
class LevelSpawner : public Component {
protected:
    void OnWake() override;
    // What it does in one level.
    virtual Routine SpawnDuringLevel() = 0;

private:
    void OnRunGame();
    void StopSpawning() { spawning.Kill(); }

    RoutineHandle spawning;
};
