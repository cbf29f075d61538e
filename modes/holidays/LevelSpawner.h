#pragma once
#include "engine/world/Object.h"

// Sends enemies of its own beside the waves, from the start of each level to its end. It waits while the battle does.
class LevelSpawner : public Component {
protected:
    void OnWake() override;
    // What it does in one level.
    virtual Routine Spawning() = 0;

private:
    void OnRunGame();
    void Stop() { spawning.Kill(); }

    RoutineHandle spawning;
};
