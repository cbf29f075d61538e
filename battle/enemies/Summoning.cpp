// How enemies summon other enemies. They remember which of them are still alive.
#include "battle/enemies/SkilledEnemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "framework/Draws.h"

void SkilledEnemy::SummonEnemies(std::vector<int> enemyIds, int count, Vec minMaxDistance, int maxAlive) {
    Factory* factory = Factory::GetCurrent();
    if (!factory || !BattleRules::GetCurrent().AllowsSummoning) return;
    const int spawnCount = std::min(count, maxAlive - CountSummonedEnemies());
    for (int i = 0; i < spawnCount; i++) {
        const Point position = GetFreePositionAround(Position(), minMaxDistance);
        const int enemyId = MathExtension::Random(enemyIds);
        if (Enemy* enemy = factory->SpawnEnemy(enemyId, position, HpBonus, DmgBonus)) summonedEnemies.push_back(enemy);
    }
}

int SkilledEnemy::CountSummonedEnemies() {
    std::erase_if(summonedEnemies, [](auto& enemy) { return !enemy || enemy->IsDead(); });
    return int(summonedEnemies.size());
}

void SkilledEnemy::DespawnSummonedEnemies() {
    const std::vector<Ref<Enemy>> despawnedEnemies = std::exchange(summonedEnemies, {});
    for (Enemy* enemy : despawnedEnemies)
        if (enemy) enemy->Despawn();
}
