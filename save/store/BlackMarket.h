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
    int RefreshCount = 0;  // number of refreshes today
    DateTime LastRefreshTime;
    std::vector<BlackMarketItemSave> BlackMarketItems;
    std::vector<int> duplicate;  // IDs of the table rows of the random items
    FIELDS(RefreshCount, LastRefreshTime, BlackMarketItems, duplicate)

    bool HasNewDay() const;
    // Draws a new stock.
    void RefreshItems();
    void AddRefreshCount() { RefreshCount++; }
    // Whether the player can refresh the stock again today.
    bool CanRefreshItems() const;
    // Sells an item that was in stock on `stockDate`. Returns false if it was already sold out. The player can also buy
    // an item that has left the stock since then.
    bool TrySellItem(const BlackMarketItemSave& item, DateTime stockDate);
    std::vector<StoredTimeReference> GetTimesToCorrect() override { return {{LastRefreshTime}}; }
    // Replaces the stock if a new day has begun.
    void Fix() override;

private:
    // Stores the time, and allows refreshes again.
    void RefreshNewDay();
};

namespace Save {
extern BlackMarketSave BlackMarket;
}
