#pragma once
#include "battle/campaign/Wave.h"
#include "battle/enemies/EnemyDieData.h"
#include "engine/world/Object.h"

// Spawns the enemy waves of a level. Each wave has a time span and a limit for each type of enemy.
class WaveSpawner : public Component {
public:
    Object* posBoss = nullptr;  // where the boss of a level spawns
    FIELDS(posBoss)

    // Starts the waves of a level. Stops all previous waves first.
    void Start(const LevelEntity& level);
    // Stops all waves.
    void Stop();
    // Whether an elite enemy has spawned in this level.
    bool HasSpawnedElite() const { return hasElite; }
    // No enemies spawn while this flag is set.
    HeldFlag Paused;

protected:
    void OnWake() override;

private:
    // Runs a wave from its start to its end. `previousWave` is nullptr for the first wave.
    Routine RunWave(Wave* wave, const Wave* previousWave);
    Routine SpawnBatchesUntilWaveEnds(Wave* wave);
    bool IsBoss(const EnemyGroup& group) const { return group.EnemyType->Id == level->Mission.Boss; }
    // Spawns the boss if the wave has one, and a few random enemies. Skips enemy types that have reached their limit.
    void SpawnEnemyBatch(Wave& wave);
    void SpawnEnemy(Wave& wave, EnemyGroup& group);
    void OnEliteSpawned();
    Point ChooseSpawnPosition(const EnemyGroup& group) const;
    void OnEnemyDied(const EnemyDieData& death);
    void OnNuclearExplosionStarted();
    void OnNuclearExplosionEnded();

    const LevelEntity* level = nullptr;
    std::vector<Wave> waves;
    bool hasElite = false;
    // Stops spawning as soon as an elite appears. Spawning resumes when the next level starts or when a nuclear
    // explosion ends, even if the elite is still alive.
    ScopedHold elitePause;
    ScopedHold nuclearPause;  // stops spawning during a nuclear explosion
};
