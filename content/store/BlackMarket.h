#pragma once
#include "content/Loot.h"
#include "content/Range.h"
#include "content/Weights.h"
#include "content/database/Table.h"

// An item that the black market can offer.
struct NewBlackMarketEntity {
    int ID = 0;
    LootData Item;
    LootData Price;      // price in a currency
    int ItemChange = 0;  // relative probability
    bool ISADS = false;  // whether the item can be offered for watching an ad
    FIELDS(ID, Item, Price, ItemChange, ISADS)

    int Weight() const { return ItemChange; }
    bool CanCostAd() const { return ISADS; }
};

// The probabilities and amounts of the black market's items in a zone. The game loads this table but does not use it.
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
