#pragma once
#include "content/Loot.h"

// What a gift code brings: a product of the store, or rewards.
struct Gift {
    std::string Product;
    std::vector<LootData> Rewards;

    // Of all its rewards together.
    uint64_t GetTotalEnergy() const;

    // From a product's id, or else from rewards joined by |: "Currency;Coin;500|Hero;3". Throws at anything that the
    // game cannot give.
    static Gift Parse(const std::string& value);
};
