/*
 * Checks that enemies preloaded for a level stay inactive and are reused after a scene change.
 * Preload is called twice, and equal sets of object addresses prove the reuse.
 */
#include "battle/campaign/PoolSplash.h"

#include <set>

#include "content/battle/Zone.h"
#include "engine/Step.h"
#include "tests/support/Templates.h"

namespace {
// Preloads the enemies of a level, then changes the scene. Returns the preloaded enemies.
std::set<Object*> Preload(const LevelEntity& level) {
    PoolSplash::Spawn(level);
    for (int step = 0; step < 20; step++) StepWorld();
    std::set<Object*> enemies;
    for (auto& enemy : World::Find<PoolSplash>()->Owner().Children().front()->Children()) {
        EXPECT_FALSE(enemy->WasEverActive());
        enemies.insert(&*enemy);
    }
    World::ReplaceScene("Next");
    return enemies;
}
}  // namespace

TEST(PoolSplash, PreloadsHalfOfTheEnemiesAndReusesThemInTheNextScene) {
    LoadBattleTemplates();
    World::ReplaceScene("Loading");
    LevelEntity level;
    level.Wave.GetOrAdd(0, {.IdEnemy = {1, 2}, .AmountSpawn = {5, 4}});
    std::set<Object*> enemies = Preload(level);
    // The wave has 5 + 4 = 9 enemies, and half of them, rounded up, is 5.
    EXPECT_EQ(enemies.size(), 5u);
    EXPECT_EQ(Preload(level), enemies);
}
