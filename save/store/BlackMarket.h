#pragma once
#include "content/Loot.h"
#include "engine/base/DateTime.h"
#include "save/Record.h"

struct BlackMarketItemSave {
    int Id = 0;
    std::string Data;  // text form of the reward
    bool IsAds = false;
    CurrencyData Price;
    bool IsSoldOut = false;
    FIELDS(Id, Data, IsAds, Price, IsSoldOut)

    LootData GetReward() const;
};

// The stock of the black market, which changes every day. It contains free diamonds and five random items. The diamonds
// and the first random item cost an ad, and the others a currency.
class BlackMarketSave : public BaseDataSave {
public:
    int RefreshCount = 0;      // number of refreshes today
    DateTime LastRefreshTime;  // code uses DayStart()
    std::vector<BlackMarketItemSave> BlackMarketItems;
    std::vector<int> duplicate;  // IDs of the table rows from which the random items were created; only stored
    FIELDS(RefreshCount, LastRefreshTime, BlackMarketItems, duplicate)

    // When the first items of this day were drawn. The player's refreshes do not change this time.
    DateTime DayStart() const { return LastRefreshTime; }
    bool HasNewDay() const;
    // Replaces the stock if a new day has begun. Returns whether this is the case.
    bool StartNewDayIfDue();
    // Draws a new stock.
    void RefreshItems();
    void AddRefreshCount() { RefreshCount++; }
    // Draws a new stock after an ad that began on the day of `dayStartBeforeAd`, and counts this refresh. If a new day
    // has begun during the ad, the refresh does not count towards the limit of the new day. Returns false if the limit
    // is reached.
    bool RefreshItemsAfterAd(DateTime dayStartBeforeAd);
    // Whether the player can refresh the stock again today.
    bool CanRefreshItems() const;
    // Whether the player has already bought an item that was in stock on the day of `dayStart`. Returns false if the
    // stock has changed since then, because the player may still buy what the screen shows.
    bool IsSoldOut(const BlackMarketItemSave& item, DateTime dayStart);
    // Called when the player buys an item that was in stock on the day of `dayStart`. The caller deducts the price and
    // grants the item.
    void MarkAsSoldOut(const BlackMarketItemSave& item, DateTime dayStart);
    std::vector<StoredTimeReference> GetTimesToCorrect() override { return {{LastRefreshTime}}; }
    void Fix() override { StartNewDayIfDue(); }

private:
    // Stores the start of a new day, and allows refreshes again. Does not change the stock.
    void StartDay();
    void RefreshNewDay() { StartDay(); }
    // Returns the item in the current stock, or nullptr if the item belongs to an earlier stock.
    BlackMarketItemSave* FindInStock(const BlackMarketItemSave& item, DateTime dayStart);
};

namespace Save {
extern BlackMarketSave BlackMarket;
}
