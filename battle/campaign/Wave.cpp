#include "battle/campaign/Wave.h"

Wave::Wave(const WaveEntity& entity) : Entity(&entity) {
    for (size_t i = 0; i < entity.IdEnemy.size(); i++) {
        const EnemyEntity* enemyType = Base::Enemy.Find(entity.IdEnemy[i]);
        if (!enemyType) continue;
        const bool hasOwnLimit = i < entity.MaxAmount.size();  // other types use the limit of the first type
        const int maxCapacity = hasOwnLimit ? entity.MaxAmount[i] : entity.MaxAmount.front();
        Groups.push_back({.EnemyType = enemyType, .MaxCapacity = maxCapacity});
    }
}

// Each survivor counts as 1, even if its type needs more, so that the new wave is not delayed for long.
void Wave::CountSurvivors(const Wave& previousWave) {
    for (const Enemy* enemy : previousWave.SpawnedEnemies) {
        const bool hasSurvived = enemy && !enemy->IsDead();
        if (!hasSurvived) continue;
        for (EnemyGroup& group : Groups)
            if (enemy->Entity == group.EnemyType) group.UsedCapacity++;
    }
}
