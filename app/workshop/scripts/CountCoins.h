#pragma once
#include "content/Loot.h"

// How many coins those rewards hold, for scripts to compare.
inline double CountCoins(const std::vector<LootData>& rewards) {
    double coins = 0;
    for (const LootData& loot : rewards)
        if (auto* money = loot.Currency(); money && money->Type == CurrencyType::Coin) coins += double(money->Value);
    return coins;
}
