#include "app/balance/ZoneEnemyStats.h"

#include "content/battle/Enemy.h"

ZoneEnemyStats::ZoneEnemyStats(const ZoneEntity& zone) {
    std::set<int> bosses;
    auto addEnemies = [&](const WaveEntity& wave, const EnemyEntity& enemy, int count) {
        Groups.insert({enemy.Id});
        double health = enemy.Hp * (1 + wave.HpBounus);
        if (enemy.Rarity == MonsterRarity::Boss) {
            bosses.insert(enemy.Id);
            BossHp = health;
            return;
        }
        Kills += count;
        AverageHp += count * health;
        AverageDamage += count * enemy.Dmg * (1 + wave.DmgBounus);
    };
    for (auto& level : zone.Level)
        for (auto& wave : level.Wave)
            for (size_t i = 0; i < wave.IdEnemy.size(); i++)
                addEnemies(wave, Base::Enemy[wave.IdEnemy[i]], wave.AmountSpawn[i]);
    AverageHp /= Kills;
    AverageDamage /= Kills;
    Groups.insert(bosses);
}
