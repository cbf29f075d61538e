#pragma once
#include <functional>
#include <optional>

#include "save/events/EventDefinition.h"

struct EventTimeWindow;

// The shop that sells the packages of an event.
struct PackageShop {
    const EventDefinition& Event;
    std::function<int(int id)> GetTakenCount;  // number of claims in the current event period
    bool RequiresAdForFreePackage = false;     // whether the player has to watch an ad for the free package
    bool HasGlow = false;                      // whether all icons except for pets glow

    const PackageTable& GetPackages() const { return *Event.Packages.Rows; }
    int GetRemainingPurchases(const PackageEntity& package) const {
        return std::max(package.Limit - GetTakenCount(package.Id), 0);
    }
    // Starts the purchase of a package, or claims a free package. Shows a toast if this is not possible.
    void BuyOrClaim(const PackageEntity& package, const EventTimeWindow& salePeriod) const;

private:
    // Returns why the player cannot get the package, as a translation key. Returns nullopt if they can.
    std::optional<std::string> FindPurchaseError(const PackageEntity& package, const EventTimeWindow& salePeriod) const;
    void ClaimFreePackage(const PackageEntity& package) const;
};

// A shop that sells items for an event's own currency.
struct CurrencyShop {
    const ShopTable& Rows;
    std::function<int()> GetBalance;  // what the player can spend
    std::function<int(int id)> GetBoughtCount;
    std::function<void(const ShopItemEntity&)> Charge;  // deducts the price, counts the purchase and notifies listeners
    std::string Source;
    std::string LimitTerm = "{0}/{1}";  // {0} = number of purchases, {1} = limit
    bool SellsSuperEquipment = false;   // whether sold equipment has the super type

    // Whether the player can still buy the item. Returns false if the purchase limit is reached or the player already
    // owns the reward.
    bool IsAvailable(const ShopItemEntity& item) const;
    bool CanAfford(const ShopItemEntity& item) const { return GetBalance() >= item.Price; }
    // Returns the reward that the player receives when buying an item. It is the item's reward, or a special version of
    // this equipment if `SellsSuperEquipment` is true.
    LootData GetRewardForPurchase(const ShopItemEntity& item) const;
    // Buys an item. Shows a toast if this is not possible.
    void BuyItem(const ShopItemEntity& item, const EventTimeWindow& salePeriod) const;

private:
    // Returns why the player cannot buy the item, as a translation key. Returns nullopt if they can.
    std::optional<std::string> FindPurchaseError(const ShopItemEntity& item, const EventTimeWindow& salePeriod) const;
};
