#include "battle/campaign/PoolSplash.h"

#include <set>

#include "content/battle/Zone.h"
#include "engine/Step.h"
#include "tests/support/Templates.h"

namespace {
// The enemies that wait behind the loading panel of a level; then the scene ends.
std::set<Object*> WarmUp(const LevelEntity& level) {
    PoolSplash::Spawn(level);
    for (int step = 0; step < 20; step++) StepWorld();
    std::set<Object*> made;
    for (auto& enemy : World::Find<PoolSplash>()->Owner().Children().front()->Children()) {
        EXPECT_FALSE(enemy->WasEverActive());
        made.insert(&*enemy);
    }
    World::ReplaceScene("Next");
    return made;
}
}  // namespace

TEST(PoolSplash, HalfOfALevelsEnemiesAreMadeOnceAndOutlastTheScene) {
    LoadBattleTemplates();
    World::ReplaceScene("Loading");
    LevelEntity level;
    level.Wave.Add(0, {.IdEnemy = {1, 2}, .AmountSpawn = {5, 4}});
    std::set<Object*> made = WarmUp(level);
    EXPECT_EQ(made.size(), 5u);
    EXPECT_EQ(WarmUp(level), made);
}
