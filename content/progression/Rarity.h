#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// What gear of a rarity can become.
struct RarityEntity {
    RarityEquipment Type = RarityEquipment::Common;
    int Amount = 0;             // of bonus lines
    std::vector<int> Upgrade;   // the coins for each level; there are as many levels
    std::vector<int> Fragment;  // the fragments for each level
    float Bonus = 0;            // main stat x (1 + Bonus)
    FIELDS(Type, Amount, Upgrade, Fragment, Bonus)
};

// What a fusion to a rarity would cost; it is free.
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
