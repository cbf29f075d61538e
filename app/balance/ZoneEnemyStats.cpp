/*
 * Condenses the waves of a zone into averages per ordinary enemy and the health of the last boss.
 * The constructor sums up all waves first and divides afterwards, so larger groups weigh more:
 * three enemies with 10 health and one with 50 average 20.
 */
#include "app/balance/ZoneEnemyStats.h"

#include "content/battle/Enemy.h"

ZoneEnemyStats::ZoneEnemyStats(const ZoneEntity& zone) {
    for (const LevelEntity& level : zone.Level)
        for (const WaveEntity& wave : level.Wave) AddWave(wave);
    // Kills leaves out bosses, so a zone needs at least one other enemy for these divisions.
    AverageHp = totalHp / Kills;
    AverageDamage = totalDamage / Kills;
}

void ZoneEnemyStats::AddWave(const WaveEntity& wave) {
    const float healthFactor = 1 + wave.HpBounus;
    const float damageFactor = 1 + wave.DmgBounus;
    for (size_t i = 0; i < wave.IdEnemy.size(); i++) {
        const EnemyEntity& enemy = Base::Enemy[wave.IdEnemy[i]];
        const int enemyCount = wave.AmountSpawn[i];
        const double health = enemy.Hp * healthFactor;
        const bool isBoss = enemy.Rarity == MonsterRarity::Boss;
        EnemyIds.insert(enemy.Id);
        if (isBoss) SetLastBoss(enemy.Id, health);
        else AddToAverages(enemyCount, health, enemyCount * enemy.Dmg * damageFactor);
    }
}

// Each boss overwrites the health of the one before, so the order of the waves matters.
void ZoneEnemyStats::SetLastBoss(int bossId, double health) {
    BossIds.insert(bossId);
    LastBossHp = health;
}

void ZoneEnemyStats::AddToAverages(int enemyCount, double healthPerEnemy, double combinedDamage) {
    Kills += enemyCount;
    totalHp += enemyCount * healthPerEnemy;
    totalDamage += combinedDamage;
}
