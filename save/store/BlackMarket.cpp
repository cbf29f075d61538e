// The black market. Each day, it sells five random items and some diamonds. The diamonds and the first random item cost
// an ad, and the others a currency.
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

// Draws the table rows of the random items. Returns fewer than `RandomItemCount` rows if the table does not contain
// enough suitable ones.
std::vector<int> DrawRowIds() {
    std::vector<int> weights;
    for (const NewBlackMarketEntity& row : Base::NewBlackMarket) weights.push_back(row.Weight());
    std::vector<int> drawnIds;
    for (int attempt = 0; attempt < MaxAttempts && drawnIds.size() < RandomItemCount; attempt++) {
        const int rowIndex = MathExtension::RandomIndexRate(weights, GetPurchaseRandomStream());
        const NewBlackMarketEntity& row = *std::next(Base::NewBlackMarket.begin(), rowIndex);
        const bool mustCostAd = drawnIds.empty();
        const bool isSuitable = mustCostAd ? row.CanCostAd() : std::ranges::count(drawnIds, row.ID) < MaxCopiesOfItem;
        if (isSuitable) drawnIds.push_back(row.ID);
    }
    return drawnIds;
}

BlackMarketItemSave CreateItem(int itemId, const NewBlackMarketEntity& row) {
    constexpr int firstRandomItemId = 1;  // the diamonds come before it
    const CurrencyData* price = row.Price.AsCurrency();
    return {.Id = itemId,
            .Data = ToText(row.Item),
            .IsAds = itemId == firstRandomItemId,
            .Price = price ? *price : CurrencyData()};
}
}  // namespace

LootData BlackMarketItemSave::GetReward() const {
    LootData reward;
    FromText(Data, reward);
    return reward;
}

void BlackMarketSave::RefreshItems() {
    const LootData diamonds(CurrencyType::Diamond, DiamondsForAd);
    const CurrencyData noPrice{.Type = CurrencyType::Diamond, .Value = 0};
    BlackMarketItems = {{.Id = 0, .Data = ToText(diamonds), .IsAds = true, .Price = noPrice}};
    DrawnRowIds() = DrawRowIds();
    for (int rowId : DrawnRowIds())
        BlackMarketItems.push_back(CreateItem(int(BlackMarketItems.size()), Base::NewBlackMarket[rowId]));
}

bool BlackMarketSave::CanRefreshItems() const { return RefreshCount < Tuning().RefreshNumberPerDay; }

// `stockDate` is the time of the last daily refresh when the panel showed the item. If there was another refresh since
// then, the item is no longer in stock, even if a new item has the same ID.
BlackMarketItemSave* BlackMarketSave::FindInStock(const BlackMarketItemSave& item, DateTime stockDate) {
    BlackMarketItemSave* currentItem = FindEntry(BlackMarketItems, item.Id);
    const bool isSameStock = stockDate == LastRefreshTime && currentItem && currentItem->Data == item.Data;
    return isSameStock ? currentItem : nullptr;
}

bool BlackMarketSave::IsSoldOut(const BlackMarketItemSave& item, DateTime stockDate) {
    const BlackMarketItemSave* itemInStock = FindInStock(item, stockDate);
    return itemInStock && itemInStock->IsSoldOut;
}

void BlackMarketSave::MarkAsSoldOut(const BlackMarketItemSave& item, DateTime stockDate) {
    if (BlackMarketItemSave* itemInStock = FindInStock(item, stockDate)) itemInStock->IsSoldOut = true;
    Save::MarkRecordsChanged();
}

bool BlackMarketSave::HasNewDay() const { return UnbiasedTime::HasDayPassedSince(LastRefreshTime); }

// Allows the player to refresh the items again. Does not replace the items itself.
void BlackMarketSave::RefreshNewDay() {
    RefreshCount = 0;
    LastRefreshTime = UnbiasedTime::UtcNow();
}

bool BlackMarketSave::StartNewDayIfDue() {
    if (!HasNewDay()) return false;
    RefreshNewDay();
    RefreshItems();
    return true;
}

bool BlackMarketSave::RefreshItemsAfterAd(DateTime dayStartBeforeAd) {
    if (!CanRefreshItems()) return false;
    RefreshItems();
    const bool isSameDay = DayStart() == dayStartBeforeAd;
    if (isSameDay) AddRefreshCount();
    return true;
}
