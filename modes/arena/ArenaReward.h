#pragma once
#include "content/Loot.h"

// The rewards of an arena match: the reward for the player's rank, and the currencies collected during the match.
struct ArenaReward {
    std::vector<LootData> Gains;  // one entry for each currency
    uint64_t MedalsLost = 0;      // medals lost, if the player is not among the first three

    // Calculates the rewards. `rank` counts from 0. From rank 3 on, players lose medals instead of winning them.
    static ArenaReward Calculate(int rank, std::map<CurrencyType, uint64_t> collectedCurrencies);
    // Adds the gains to the player's currencies, deducts the losses, and saves the result.
    void Grant() const;
};
