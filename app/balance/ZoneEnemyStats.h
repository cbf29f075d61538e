#pragma once
#include <set>

#include "content/battle/Zone.h"

// The enemies in a zone, calculated from its waves.
struct ZoneEnemyStats {
    double Kills = 0;
    double AverageHp = 0;  // average health of all enemies except for bosses
    double AverageDamage = 0;
    double LastBossHp = 0;
    std::set<int> EnemyIds;  // kinds of enemies, including bosses
    std::set<int> BossIds;

    explicit ZoneEnemyStats(const ZoneEntity& zone);

private:
    void AddWave(const WaveEntity& wave);
    void SetLastBoss(int bossId, double health);
    void AddToAverages(int enemyCount, double healthPerEnemy, double combinedDamage);

    double totalHp = 0, totalDamage = 0;  // of all enemies except for bosses
};
