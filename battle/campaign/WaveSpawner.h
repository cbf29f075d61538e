#pragma once
#include "battle/enemies/EnemyDieData.h"
#include "content/battle/Enemy.h"
#include "content/battle/Zone.h"
#include "engine/world/Object.h"

// Sends the waves of one level: each while its time lasts and there is room for more of its enemies.
class WaveSpawner : public Component {
public:
    Object* posBoss = nullptr;  // where a level's boss appears
    FIELDS(posBoss)

    // Begins a level, and ends the one before.
    void Start(const LevelEntity& level);
    // Nobody comes any more.
    void Stop();
    // Whether one has appeared in this level.
    bool HasElite() const { return hasElite; }
    // Seconds since the level's clock began; it stays at 0 in levels without one.
    int ElapsedSeconds = 0;
    // Nobody comes meanwhile.
    HeldFlag Paused;

protected:
    void OnWake() override;

private:
    // One kind of enemy in a wave. Whoever falls makes room in all turns of his kind, whichever has sent him.
    struct EnemyGroup {
        const EnemyEntity* Entity;
        int MaxCount;   // for its living ones
        int Count = 0;  // of that
    };
    struct Wave {
        const WaveEntity* Entity;
        std::vector<EnemyGroup> Groups;
        std::vector<Ref<Enemy>> Enemies;
        RoutineHandle Spawning;
    };
    Routine SpawnWave(int waveIndex);
    bool IsBoss(const EnemyGroup& group) const { return group.Entity->Id == level->Mission.Boss; }
    // Of those whom the wave before has sent, each who still lives takes one place in this one.
    void CountSurvivors(int waveIndex);
    // A few at once, as far as there is room for them. A boss is never left to chance.
    void SpawnBatch(Wave& wave);
    void SpawnEnemy(Wave& wave, EnemyGroup& group);
    void OnDieEnemy(const EnemyDieData& death);
    void OnStartNuclear() { nuclearPause = Paused.Acquire(); }
    void OnStopNuclear() {
        nuclearPause.Release();
        elitePause.Release();
    }

    const LevelEntity* level = nullptr;
    std::vector<Wave> waves;
    bool hasElite = false;
    Hold elitePause;  // once one has appeared, nobody else comes in this level, unless a great blast makes room
    Hold nuclearPause;
};
