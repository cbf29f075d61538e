#pragma once
#include "content/Loot.h"
#include "engine/base/DateTime.h"
#include "save/Record.h"

struct BlackMarketItemSave {
    int Id = 0;
    std::string Data;  // the reward
    bool IsAds = false;
    CurrencyData Price;
    bool IsSoldOut = false;
    FIELDS(Id, Data, IsAds, Price, IsSoldOut)

    LootData Reward() const;
};

// The stock of the black market: diamonds for an ad, and five things that change every day.
class BlackMarketSave : public BaseDataSave {
public:
    int RefreshCount = 0;  // paid refreshes today
    DateTime LastRefreshTime;
    std::vector<BlackMarketItemSave> BlackMarketItems;
    std::vector<int> duplicate;  // the rows drawn for it
    FIELDS(RefreshCount, LastRefreshTime, BlackMarketItems, duplicate)

    bool HasNewDay() const;
    void RefreshItems();
    void AddRefreshCount() { RefreshCount++; }
    // Whether an ad still brings a new stock today.
    bool CanRefresh() const;
    // Marks an entry as sold that he chose in the stock of that day, if it is still there. False: it was sold before.
    bool MarkAsSold(const BlackMarketItemSave& item, DateTime stockDate);
    std::vector<StoredTime> GetStoredTimes() override { return {{LastRefreshTime}}; }
    // Begins a new day with a new stock, if one is due.
    void Fix() override;

private:
    void RefreshNewDay();
};

namespace Save {
extern BlackMarketSave BlackMarket;
}
