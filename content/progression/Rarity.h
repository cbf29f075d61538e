#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// Upgrade costs and bonuses of equipment with a certain rarity.
struct RarityEntity {
    RarityEquipment Type = RarityEquipment::Common;
    int Amount = 0;             // number of bonus stats
    std::vector<int> Upgrade;   // price of each level in coins; the number of entries is the maximum level
    std::vector<int> Fragment;  // price of each level in fragments
    float Bonus = 0;            // multiplies the main stat by 1 + Bonus
    FIELDS(Type, Amount, Upgrade, Fragment, Bonus)
};

// The price of a fusion that results in this rarity. The game ignores the price, because fusions are free.
struct ElvolveEntity {
    RarityEquipment Rarity = RarityEquipment::Common;
    int GoldCost = 0;
    int GemCost = 0;
    float ChanceElvolve = 0;
    int GemRecover = 0;
    FIELDS(Rarity, GoldCost, GemCost, ChanceElvolve, GemRecover)
};

namespace Base {
extern Table<RarityEquipment, RarityEntity> Rarity;
extern Table<RarityEquipment, ElvolveEntity> Elvolve;
}  // namespace Base
