#pragma once
#include "battle/enemies/Enemy.h"
#include "content/battle/Enemy.h"
#include "content/battle/Zone.h"

// The enemies of one type in one wave. The capacity limits how many of them live at the same time.
struct EnemyGroup {
    const EnemyEntity* EnemyType;
    int MaxCapacity;
    int UsedCapacity = 0;  // total `Capacity` of the living enemies

    bool HasRoom() const { return UsedCapacity < MaxCapacity; }
    void FreeCapacityOfDeadEnemy() { UsedCapacity = std::max(0, UsedCapacity - EnemyType->Capacity); }
};

// A wave of a level and its enemies.
struct Wave {
    explicit Wave(const WaveEntity& entity);
    // Lets survivors of the previous wave use the capacity of this wave.
    void CountSurvivors(const Wave& previousWave);
    int StartTime() const { return Entity->WaveTime.front(); }  // seconds since the start of the level
    int EndTime() const { return Entity->WaveTime.back(); }

    const WaveEntity* Entity;
    std::vector<EnemyGroup> Groups;
    std::vector<Ref<Enemy>> SpawnedEnemies;
    RoutineHandle Spawning;
};
