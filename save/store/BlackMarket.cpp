// The black market. Each day, it sells a new random selection of items.
#include "save/store/BlackMarket.h"

#include "content/store/BlackMarket.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/Tuning.h"

BlackMarketSave Save::BlackMarket;

namespace {
constexpr uint64_t FreeDiamonds = 50;
constexpr int DrawnItemCount = 5;
constexpr int MaxCopiesOfItem = 2;
constexpr int MaxAttempts = 1000;  // more than enough, and the game cannot hang if the table has too few items

// Whether a table row can be the next random item. The first item is offered for an ad. The others must not repeat too
// often.
bool CanBeNextItem(const NewBlackMarketEntity& row, const std::vector<int>& drawnRowIds) {
    if (drawnRowIds.empty()) return row.ISADS;
    return std::ranges::count(drawnRowIds, row.ID) < MaxCopiesOfItem;
}

// Draws the table rows of the random items. Returns fewer than `DrawnItemCount` rows if the table does not contain
// enough suitable ones.
std::vector<int> DrawRowIds() {
    std::vector<int> weights;
    for (const NewBlackMarketEntity& row : Base::NewBlackMarket) weights.push_back(row.ItemChange);
    std::vector<int> drawnRowIds;
    for (int attempt = 0; attempt < MaxAttempts && drawnRowIds.size() < DrawnItemCount; attempt++) {
        const int rowIndex = MathExtension::RandomIndexRate(weights, GetPurchaseRandomStream());
        const NewBlackMarketEntity& row = *std::next(Base::NewBlackMarket.begin(), rowIndex);
        if (CanBeNextItem(row, drawnRowIds)) drawnRowIds.push_back(row.ID);
    }
    return drawnRowIds;
}

BlackMarketItemSave CreateItem(int itemId, const NewBlackMarketEntity& row) {
    constexpr int firstRandomItemId = 1;  // only the free diamonds come before it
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

bool BlackMarketSave::HasNewDay() const { return UnbiasedTime::HasDayPassedSince(LastRefreshTime); }

void BlackMarketSave::RefreshNewDay() {
    RefreshCount = 0;
    LastRefreshTime = UnbiasedTime::UtcNow();
}

void BlackMarketSave::RefreshItems() {
    const LootData freeDiamonds(CurrencyType::Diamond, FreeDiamonds);
    const CurrencyData noPrice{.Type = CurrencyType::Diamond, .Value = 0};
    BlackMarketItems = {{.Id = 0, .Data = ToText(freeDiamonds), .IsAds = true, .Price = noPrice}};
    duplicate = DrawRowIds();
    for (int rowId : duplicate)
        BlackMarketItems.push_back(CreateItem(int(BlackMarketItems.size()), Base::NewBlackMarket[rowId]));
}

bool BlackMarketSave::CanRefreshItems() const { return RefreshCount < Tuning().RefreshNumberPerDay; }

bool BlackMarketSave::TrySellItem(const BlackMarketItemSave& item, DateTime stockDate) {
    BlackMarketItemSave* currentItem = FindEntry(BlackMarketItems, item.Id);
    const bool isStillInStock = stockDate == LastRefreshTime && currentItem && currentItem->Data == item.Data;
    if (!isStillInStock) return true;  // the player still sees the previous stock, and may buy what it shows
    if (currentItem->IsSoldOut) return false;
    currentItem->IsSoldOut = true;
    Save::MarkRecordsChanged();
    return true;
}

void BlackMarketSave::Fix() {
    if (!HasNewDay()) return;
    RefreshNewDay();
    RefreshItems();
}
