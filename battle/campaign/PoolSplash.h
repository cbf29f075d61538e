#pragma once
#include "engine/world/Object.h"

struct LevelEntity;

// Preloads a level's enemies into the pool while the loading screen is visible. The enemies stay inactive and return to
// the pool when the scene ends.
class PoolSplash : public Component {
public:
    // Starts preloading the enemies of a level. Creates one inactive enemy in each update.
    static void Spawn(const LevelEntity& levelToPreload);

private:
    Routine PreloadEnemies(std::vector<int> enemyIds);
};
