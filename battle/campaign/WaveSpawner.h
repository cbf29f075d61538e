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
    bool HasSpawnedElite() const { return hasSpawnedElite; }

protected:
    void OnWake() override;

private:
    // Runs a wave from its start to its end. `previousWave` is nullptr for the first wave.
    Routine RunWave(Wave* wave, const Wave* previousWave);
    // Whether the wave's time has come and has not ended yet.
    bool IsWaveActive(const Wave& wave) const;
    bool CanSpawn() const { return !isStoppedByElite && !isNuclearExplosionActive; }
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
    bool hasSpawnedElite = false;  // whether an elite has spawned in this level
    // Whether no enemies spawn because of this elite. Ends with the level or with the next nuclear explosion.
    bool isStoppedByElite = false;
    bool isNuclearExplosionActive = false;
};
