#include "app/balance/ZoneEnemyStats.h"

#include "content/battle/Enemy.h"

ZoneEnemyStats::ZoneEnemyStats(const ZoneEntity& zone) {
    for (const LevelEntity& level : zone.Level)
        for (const WaveEntity& wave : level.Wave) AddWave(wave);
    AverageHp = totalHp / Kills;
    AverageDamage = totalDamage / Kills;
    Groups.insert(bossIds);
}

void ZoneEnemyStats::AddWave(const WaveEntity& wave) {
    for (size_t i = 0; i < wave.IdEnemy.size(); i++) {
        const EnemyEntity& enemy = Base::Enemy[wave.IdEnemy[i]];
        const int enemyCount = wave.AmountSpawn[i];
        const double health = enemy.Hp * (1 + wave.HpBounus);
        Groups.insert({enemy.Id});
        if (enemy.Rarity == MonsterRarity::Boss) {
            bossIds.insert(enemy.Id);
            BossHp = health;
        } else {
            Kills += enemyCount;
            totalHp += enemyCount * health;
            totalDamage += enemyCount * enemy.Dmg * (1 + wave.DmgBounus);
        }
    }
}
