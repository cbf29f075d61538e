#include "battle/campaign/PoolSplash.h"

#include "content/battle/Zone.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"

namespace {
// Returns the IDs of half of the enemies that the waves of a level can spawn.
std::vector<int> GetEnemiesToPreload(const LevelEntity& level) {
    std::vector<int> enemyIds;
    for (const WaveEntity& wave : level.Wave) {
        for (size_t i = 0; i < wave.IdEnemy.size(); i++) {
            int halfCount = (wave.AmountSpawn.at(i) + 1) / 2;  // rounded up
            enemyIds.insert(enemyIds.end(), size_t(halfCount), wave.IdEnemy[i]);
        }
    }
    return enemyIds;
}
}  // namespace

void PoolSplash::Spawn(const LevelEntity& level) {
    auto& splash = World::GetScene().AddChild("PoolSplash").AddComponent<PoolSplash>();
    splash.Run(splash.PreloadEnemies(GetEnemiesToPreload(level)), {}, Segment::Real);
}

Routine PoolSplash::PreloadEnemies(std::vector<int> enemyIds) {
    Object& content = Owner().AddChild("content");
    content.SetActive(false);
    for (int enemyId : enemyIds) {
        if (const Template* enemy = ResourceManager::LoadEnemy(enemyId)) Pool::Spawn(*enemy, content);
        co_await NextStep();  // loads one enemy per step, so that the loading screen stays smooth
    }
}
