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
    std::vector<int> duplicate;  // see StoreRowIds()
    FIELDS(RefreshCount, LastRefreshTime, BlackMarketItems, duplicate)

    // When the first items of this day were drawn. The player's refreshes do not change this time.
    DateTime DayStart() const { return LastRefreshTime; }
    bool HasNewDay() const;
    // Draws a new stock if a new day has begun. Returns whether this is the case.
    bool StartNewDayIfDue();
    void DrawNewStock();
    void RefreshItems() { DrawNewStock(); }
    void AddRefreshCount() { RefreshCount++; }
    // Draws a new stock after an ad that began on the day of `dayStartBeforeAd`, and counts this refresh. If a new day
    // has begun during the ad, the refresh does not count towards the limit of the new day. Returns false if the limit
    // is reached.
    bool DrawNewStockAfterAd(DateTime dayStartBeforeAd);
    // Whether the player can refresh the stock again today.
    bool CanRefreshItems() const;
    // Whether the player has already bought an item that was in stock on the day of `dayStart`. Returns false if the
    // stock has changed since then, because the player may still buy what the screen shows.
    bool IsSoldOut(const BlackMarketItemSave& item, DateTime dayStart);
    // Called when the player buys an item that was in stock on the day of `dayStart`. The caller deducts the price and
    // grants the item.
    void MarkAsSoldOut(const BlackMarketItemSave& item, DateTime dayStart);
    std::vector<StoredTimeReference> GetTimesToCorrect() override { return {{LastRefreshTime}}; }
    void BringUpToDate() override { StartNewDayIfDue(); }

private:
    // Stores that the day has begun now, and allows refreshes again. Does not change the stock.
    void SetDayStartToNow();
    void RefreshNewDay() { SetDayStartToNow(); }
    // Stores from which table rows the random items were created. The stored format contains them, but nothing reads
    // them.
    void StoreRowIds(const std::vector<int>& rowIds) { duplicate = rowIds; }
    // Returns the item in the current stock, or nullptr if the item belongs to an earlier stock.
    BlackMarketItemSave* FindInStock(const BlackMarketItemSave& item, DateTime dayStart);
};

namespace Save {
extern BlackMarketSave BlackMarket;
}
