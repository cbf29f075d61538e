#pragma once
#include "engine/world/Object.h"

struct LevelEntity;

// Makes a level's enemies ahead while a loading panel is seen, so that its battle finds them in the pool. They do not
// wake, and go back to the pool with the scene.
class PoolSplash : public Component {
public:
    // Begins with half of those that its waves bring, one each step.
    static void Spawn(const LevelEntity& level);

private:
    Routine PreloadEnemies(std::vector<int> enemyIds);
};
