#include "battle/campaign/PoolSplash.h"

#include "content/battle/Zone.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"

namespace {
// Returns the type of each enemy to preload.
std::vector<int> GetEnemiesToPreload(const LevelEntity& level) {
    std::vector<int> enemyIds;
    for (const WaveEntity& wave : level.Wave) {
        for (size_t i = 0; i < wave.IdEnemy.size(); i++) {
            const int enemyCount = wave.AmountSpawn.at(i);
            const int reusedCount = enemyCount / 2;  // the pool creates these enemies from dead ones
            const int preloadedCount = enemyCount - reusedCount;
            enemyIds.insert(enemyIds.end(), size_t(preloadedCount), wave.IdEnemy[i]);
        }
    }
    return enemyIds;
}
}  // namespace

void PoolSplash::Spawn(const LevelEntity& levelToPreload) {
    auto& splash = World::GetScene().AddChild("PoolSplash").AddComponent<PoolSplash>();
    splash.Run(splash.PreloadEnemies(GetEnemiesToPreload(levelToPreload)), {}, Segment::Real);
}

Routine PoolSplash::PreloadEnemies(std::vector<int> enemyIds) {
    Object& content = Owner().AddChild("content");
    content.SetActive(false);
    for (int enemyId : enemyIds) {
        if (const Template* enemy = ResourceManager::LoadEnemy(enemyId)) Pool::Spawn(*enemy, content);
        co_await NextStep();  // loads one enemy per step, so that the loading screen stays smooth
    }
}
