#pragma once
#include "content/Loot.h"
#include "engine/base/Geometry.h"

// An item that helps the player in the pizza battle, such as a bomb or a shield. Killed enemies can drop power-ups, and
// each crate contains one.
struct PowerUp {
    LootData Loot;
    float Chance = 0;    // probability that a killed enemy drops it, without the bonus of the difficulty
    float LifeTime = 0;  // seconds until the power-up disappears from the ground

    // Returns all power-ups: bomb, ice, shoe, giant potion and shield.
    static std::vector<PowerUp> GetAll();

    // Drops the power-up near `position`.
    void DropNear(Point position) const;
};
