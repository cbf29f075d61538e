#pragma once
#include "content/Loot.h"

// Returns the total number of coins in these rewards.
inline double CountCoins(const std::vector<LootData>& rewards) {
    double coins = 0;
    for (const LootData& loot : rewards)
        if (auto* currency = loot.AsCurrency(); currency && currency->Type == CurrencyType::Coin)
            coins += double(currency->Value);
    return coins;
}
