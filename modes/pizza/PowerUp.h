#pragma once
#include "content/Loot.h"
#include "engine/base/Geometry.h"

// A temporary bonus in the pizza battle. Enemies can drop power-ups, and each crate contains a power-up.
struct PowerUp {
    LootData Loot;
    float Chance = 0;    // probability per kill, without the bonus of the difficulty
    float LifeTime = 0;  // seconds until the power-up disappears from the ground

    // Returns all power-ups: bomb, ice, shoe, giant potion and shield.
    static std::vector<PowerUp> GetAll();

    // Drops the power-up near `position`.
    void DropAt(Point position) const;
};
