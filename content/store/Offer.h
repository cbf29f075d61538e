#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"
#include "engine/base/Event.h"

ENUM(OfferType, None = -1, Starter, BattlePass, Supreme, Ultimate, Key1, Key2, RedDragon, BlueDragon, Vip, MemberVIP,
     GrowthPack_1, GrowthPack_2)
EVENT(BuyOffer, 54, OfferType)

// An offer that becomes available for a limited time when the player completes a zone.
struct OfferEntity {
    OfferType Type = OfferType::None;
    int Sale = 0;    // discount in percent
    int XValue = 0;  // value of the offer as a multiple of its price
    int Time = 0;    // duration of the offer in seconds; -1 = no limit
    int Limit = 0;   // maximum number of purchases
    std::vector<LootData> Reward;
    std::string Product;
    int Unlock = 0;  // zone that unlocks the offer; -1 = none
    FIELDS(Type, Sale, XValue, Time, Limit, Reward, Product, Unlock)
};

// A package that becomes available when the player completes a zone.
struct ZonePackEntity {
    int Id = 0;  // ID of the zone
    int SalePercent = 0;
    int SaleValue = 0;  // value of the package as a multiple of its price
    int Limit = 0;      // maximum number of purchases
    std::vector<LootData> Reward;
    std::string Price;
    std::string Product;
    FIELDS(Id, SalePercent, SaleValue, Limit, Reward, Price, Product)
};

// Rewards for completing zones. One list is for all players, and the others for buyers of the two growth packs.
struct GrowthPackEntity {
    int Id = 0;
    int Zone = 0;  // number of completed zones that unlocks the rewards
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
