#pragma once
#include <functional>

#include "save/events/EventDefinition.h"

struct EventWindow;

// How an event's page sells its packages.
struct PackageShop {
    const EventDefinition& Event;
    std::function<int(int id)> GetTakenCount;  // in this season
    bool IsFreeByAd = false;                   // else the free one comes at once
    bool HasGlow = false;                      // its icons, but for pets

    const PackageTable& GetRows() const { return *Event.Packages.Rows; }
    int GetRemaining(const PackageEntity& package) const {
        return std::max(package.Limit - GetTakenCount(package.Id), 0);
    }
    // Buys it or takes it for free; or says why not.
    void BuyOrClaim(const PackageEntity& package, const EventWindow& window) const;
};

// What an event sells for its own tokens.
struct CurrencyShop {
    const ShopTable& Rows;
    const int& Balance;
    std::function<int(int id)> GetBoughtCount;
    std::function<void(const ShopItemEntity&)> Charge;  // takes the price, counts it, and tells who listens
    std::string Source;
    std::string LimitTerm = "{0}/{1}";  // bought, and the limit
    bool SellsSuper = false;            // its gear is of the super kind

    // Its limit is not reached, and it is no pet that he has already.
    bool IsAvailable(const ShopItemEntity& item) const;
    bool CanAfford(const ShopItemEntity& item) const { return Balance >= item.Price; }
    // What it brings.
    LootData GetGoods(const ShopItemEntity& item) const;
    // Buys one, or says why not.
    void Buy(const ShopItemEntity& item, const EventWindow& window) const;
};
