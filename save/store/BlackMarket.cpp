// The black market. Its stock consists of some diamonds and five random items. The diamonds and the first random item
// cost an ad, and the others a currency. The stock changes when a new day begins, at least 24 hours after the previous
// one. In addition, the player can change it a few times a day by watching ads.
#include "save/store/BlackMarket.h"

#include "content/store/BlackMarket.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/Tuning.h"

BlackMarketSave Save::BlackMarket;

namespace {
constexpr uint64_t DiamondsForAd = 50;
constexpr int RandomItemCount = 5;
constexpr int MaxCopiesOfItem = 2;
constexpr int MaxAttempts = 1000;  // more than enough, and the game cannot hang if the table has too few items

bool CostsAd(size_t randomItemIndex) { return randomItemIndex == 0; }

// Draws the table rows of the random items. Returns fewer than `RandomItemCount` rows if the table does not contain
// enough suitable ones.
std::vector<int> DrawTableRows() {
    std::vector<int> weights;
    for (const NewBlackMarketEntity& row : Base::NewBlackMarket) weights.push_back(row.Weight());
    std::vector<int> drawnIds;
    for (int attempt = 0; attempt < MaxAttempts && drawnIds.size() < RandomItemCount; attempt++) {
        const int rowIndex = MathExtension::RandomIndexRate(weights, GetPurchaseRandomStream());
        const NewBlackMarketEntity& row = *std::next(Base::NewBlackMarket.begin(), rowIndex);
        const size_t itemIndex = drawnIds.size();
        if (CostsAd(itemIndex) && !row.CanCostAd()) continue;
        const bool hasAllCopies = std::ranges::count(drawnIds, row.ID) >= MaxCopiesOfItem;
        if (!hasAllCopies) drawnIds.push_back(row.ID);
    }
    return drawnIds;
}

BlackMarketItemSave CreateItem(size_t itemIndex, const NewBlackMarketEntity& row) {
    const CurrencyData* price = row.Price.AsCurrency();
    return {.Id = int(itemIndex) + 1,  // the diamonds have the ID 0
            .Data = ToText(row.Item),
            .IsAds = CostsAd(itemIndex),
            .Price = price ? *price : CurrencyData()};
}
}  // namespace

LootData BlackMarketItemSave::GetReward() const {
    LootData reward;
    FromText(Data, reward);
    return reward;
}

void BlackMarketSave::DrawNewStock() {
    const LootData diamonds(CurrencyType::Diamond, DiamondsForAd);
    const CurrencyData noPrice{.Type = CurrencyType::Diamond, .Value = 0};
    BlackMarketItems = {{.Id = 0, .Data = ToText(diamonds), .IsAds = true, .Price = noPrice}};
    const std::vector<int> rowIds = DrawTableRows();
    for (size_t i = 0; i < rowIds.size(); i++)
        BlackMarketItems.push_back(CreateItem(i, Base::NewBlackMarket[rowIds[i]]));
    StoreRowIds(rowIds);  // only because the stored format contains them
    Save::MarkRecordsChanged();
}

bool BlackMarketSave::CanRefreshItems() const { return RefreshCount < Tuning().RefreshNumberPerDay; }

// The player can confirm a purchase after the stock has changed. Then, a new item can have the same ID. So this also
// compares the day and the reward.
BlackMarketItemSave* BlackMarketSave::FindInStock(const BlackMarketItemSave& item, DateTime dayStart) {
    BlackMarketItemSave* currentItem = FindEntry(BlackMarketItems, item.Id);
    const bool isSameStock = dayStart == DayStart() && currentItem && currentItem->Data == item.Data;
    return isSameStock ? currentItem : nullptr;
}

bool BlackMarketSave::IsSoldOut(const BlackMarketItemSave& item, DateTime dayStart) {
    const BlackMarketItemSave* itemInStock = FindInStock(item, dayStart);
    return itemInStock && itemInStock->IsSoldOut;
}

void BlackMarketSave::MarkAsSoldOut(const BlackMarketItemSave& item, DateTime dayStart) {
    BlackMarketItemSave* itemInStock = FindInStock(item, dayStart);
    if (!itemInStock) return;
    itemInStock->IsSoldOut = true;
    Save::MarkRecordsChanged();
}

bool BlackMarketSave::HasNewDay() const { return UnbiasedTime::HasDayPassedSince(DayStart()); }

void BlackMarketSave::SetDayStartToNow() {
    LastRefreshTime = UnbiasedTime::UtcNow();  // the time that DayStart() returns
    RefreshCount = 0;
}

bool BlackMarketSave::StartNewDayIfDue() {
    if (!HasNewDay()) return false;
    SetDayStartToNow();
    DrawNewStock();
    return true;
}

bool BlackMarketSave::DrawNewStockAfterAd(DateTime dayStartBeforeAd) {
    if (!CanRefreshItems()) return false;
    DrawNewStock();
    // If a new day has begun during the ad, the player has paid for a refresh on the previous day.
    const bool isSameDay = DayStart() == dayStartBeforeAd;
    if (isSameDay) AddRefreshCount();
    return true;
}
