#pragma once
#include "content/Loot.h"
#include "engine/base/Geometry.h"

// What helps the player for a moment in the pizza battle. Enemies drop them, and each crate holds one.
struct PowerUp {
    LootData Loot;
    float Chance = 0;    // at each kill, before the difficulty adds its own
    float LifeTime = 0;  // seconds that it lies on the ground

    // Bomb, ice, shoe, giant potion and shield.
    static std::vector<PowerUp> GetAll();

    // It lies near there for its lifetime.
    void DropAt(Point position) const;
};
