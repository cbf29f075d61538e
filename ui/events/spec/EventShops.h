#pragma once
#include <functional>

#include "content/Package.h"

struct EventWindow;

// What an event sells for money, or gives away.
struct PackageShop {
    const PackageTable& Rows;
    std::function<int(int id)> Taken;   // in this season
    std::function<void(int id)> Count;  // one more free take, and tells who listens
    std::string Source;
    bool FreeByAd = false;     // else the free one comes at once
    bool NeedsWindow = false;  // refused once the event's shops have closed
    bool Glows = false;        // its icons, but for pets

    int Left(const PackageEntity& package) const { return package.Limit - Taken(package.Id); }
    // Buys it or takes it for free; or says why not.
    void Take(const PackageEntity& package, const EventWindow& window) const;
};

// What an event sells for its own tokens.
struct CurrencyShop {
    const ShopTable& Rows;
    const int& Balance;
    std::function<int(int id)> Bought;
    std::function<void(const ShopItemEntity&)> Charge;  // takes the price, counts it, and tells who listens
    std::string Source;
    std::string LimitTerm = "{0}/{1}";  // bought, and the limit
    bool NeedsWindow = false;
    bool SellsSuper = false;  // its gear is of the super kind
    bool GreysShort = false;  // what he cannot afford

    // Its limit is not reached, and it is no pet that he has already.
    bool IsLeft(const ShopItemEntity& item) const;
    bool CanAfford(const ShopItemEntity& item) const { return Balance >= item.Price; }
    // What it brings.
    LootData Goods(const ShopItemEntity& item) const;
    // Buys one, or says why not.
    void Buy(const ShopItemEntity& item, const EventWindow& window) const;
};
