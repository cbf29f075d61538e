#pragma once
#include "content/Loot.h"

// The content of a gift code: a product of the store, or a list of rewards.
struct Gift {
    std::string Product;
    std::vector<LootData> Rewards;

    // Returns the total amount of energy in all rewards.
    uint64_t GetTotalEnergy() const;

    // Parses the ID of a product, or a list of rewards such as "Currency;Coin;500|Hero;3" (500 coins and the hero with
    // ID 3). Throws if the game cannot grant this content.
    static Gift Parse(const std::string& giftText);
};
