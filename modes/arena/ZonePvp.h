#pragma once
#include "content/arena/Arena.h"
#include "engine/world/Object.h"

// The arena's monsters. From RunGame on, each wave sends them at the player without end, as long as there is room:
// all waves share the largest limit of those that have begun.
class ZonePvp : public Component {
public:
    // All monsters go without a fight, and there is room again.
    void Clear();

protected:
    void OnWake() override;
    void LateUpdate() override;

private:
    void RunGame();
    Routine SpawnWave(WavePvpEntity wave);
    void SpawnEnemy(int enemyId);
    // Of those that live: also one that has left without a word makes room.
    static int GetLivingLoad();
};
