#pragma once
#include "content/Loot.h"
#include "content/Range.h"
#include "content/Weights.h"
#include "content/database/Table.h"

// Something that the black market may offer.
struct NewBlackMarketEntity {
    int ID = 0;
    LootData Item;
    LootData Price;      // a currency
    int ItemChange = 0;  // how likely it is
    bool ISADS = false;  // may be offered for watching an ad
    FIELDS(ID, Item, Price, ItemChange, ISADS)
};

// The old market's amounts for each zone.
struct BlackMarketEntity {
    int Zone = 0;
    Weights ItemChance;
    Weights EquipmentRarityChance;
    IntRange GoldAmount;
    IntRange RunAmount;
    IntRange FragmentAmount;
    FIELDS(Zone, ItemChance, EquipmentRarityChance, GoldAmount, RunAmount, FragmentAmount)
};

namespace Base {
extern Table<int, NewBlackMarketEntity> NewBlackMarket;
extern Table<int, BlackMarketEntity> BlackMarket;
}  // namespace Base
