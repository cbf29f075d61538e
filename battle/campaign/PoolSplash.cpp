#include "battle/campaign/PoolSplash.h"

#include "content/battle/Zone.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"

void PoolSplash::Spawn(const LevelEntity& level) {
    std::vector<int> enemies;
    for (const WaveEntity& wave : level.Wave) {
        for (size_t i = 0; i < wave.IdEnemy.size(); i++) {
            int count = (wave.AmountSpawn.at(i) + 1) / 2;
            enemies.insert(enemies.end(), size_t(count), wave.IdEnemy[i]);
        }
    }
    auto& splash = World::GetScene().AddChild("PoolSplash").AddComponent<PoolSplash>();
    splash.Run(splash.PreloadEnemies(std::move(enemies)), {}, Segment::Real);
}

Routine PoolSplash::PreloadEnemies(std::vector<int> enemyIds) {
    Object& content = Owner().AddChild("content");
    content.SetActive(false);
    for (int id : enemyIds) {
        if (const Template* enemy = ResourceManager::LoadEnemy(id)) Pool::Spawn(*enemy, content);
        co_await NextStep();
    }
}
