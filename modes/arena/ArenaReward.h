#pragma once
#include "content/Loot.h"

// The rewards of an arena match: the reward for the player's rank and everything that the player has collected.
struct ArenaReward {
    std::vector<LootData> Gains;  // one entry for each currency
    uint64_t MedalsLost = 0;      // medals that the player loses with a rank below the first three

    // Calculates the rewards. `rank` counts from 0.
    static ArenaReward Calculate(int rank, std::map<CurrencyType, uint64_t> collected);
    // Applies gains and losses to the player's currencies and saves them.
    void Grant() const;
};
