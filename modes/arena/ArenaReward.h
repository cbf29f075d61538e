#pragma once
#include "content/Loot.h"

// What a match in the arena brings: the reward of the player's place, and what he has picked up.
struct ArenaReward {
    std::vector<LootData> Gains;  // one for each currency
    uint64_t MedalsLost = 0;      // below the podium, the medals of the place are taken instead of given

    // The place counts from 0.
    static ArenaReward Calculate(int rank, std::map<CurrencyType, uint64_t> collected);
    // Changes the wallet, and keeps it.
    void Grant() const;
};
