#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"
#include "engine/base/Event.h"

ENUM(OfferType, None = -1, Starter, BattlePass, Supreme, Ultimate, Key1, Key2, RedDragon, BlueDragon, Vip, MemberVIP,
     GrowthPack_1, GrowthPack_2)
EVENT(BuyOffer, 54, OfferType)

// An offer that opens when a zone is completed and stays for a while.
struct OfferEntity {
    OfferType Type = OfferType::None;
    int Sale = 0;    // percent
    int XValue = 0;  // that it is worth so many times its price
    int Time = 0;    // seconds, or -1 for ever
    int Limit = 0;   // how often it can be bought
    std::vector<LootData> Reward;
    std::string Product;
    int Unlock = 0;  // the zone, or -1
    FIELDS(Type, Sale, XValue, Time, Limit, Reward, Product, Unlock)
};

// What a completed zone puts on sale.
struct ZonePackEntity {
    int Id = 0;  // the zone
    int SalePercent = 0;
    int SaleValue = 0;  // that it is worth so many times its price
    int Limit = 0;      // how often it can be bought
    std::vector<LootData> Reward;
    std::string Price;
    std::string Product;
    FIELDS(Id, SalePercent, SaleValue, Limit, Reward, Price, Product)
};

// Rewards for completing zones: free, and for the buyers of each of the two packs.
struct GrowthPackEntity {
    int Id = 0;
    int Zone = 0;  // how many completed zones open it
    std::vector<LootData> FreeItems;
    std::vector<LootData> Premium5Items;
    std::vector<LootData> Premium10Items;
    FIELDS(Id, Zone, FreeItems, Premium5Items, Premium10Items)
};

namespace Base {
extern Table<OfferType, OfferEntity> Offer;
extern Table<int, ZonePackEntity> ZonePackage;
extern Table<int, GrowthPackEntity> GrowthPack;
}  // namespace Base
