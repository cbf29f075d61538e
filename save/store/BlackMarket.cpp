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

std::vector<int> GetWeights() {
    std::vector<int> weights;
    for (const NewBlackMarketEntity& row : Base::NewBlackMarket) weights.push_back(row.ItemChange);
    return weights;
}

// Whether a table row can be the next item of the stock. The player gets the first item for watching an ad.
bool CanBeNextItem(const NewBlackMarketEntity& row, const std::vector<int>& drawnIds) {
    const bool isFirstItem = drawnIds.empty();
    if (isFirstItem) return row.ISADS;
    const auto copyCount = std::ranges::count(drawnIds, row.ID);
    return copyCount < MaxCopiesOfItem;
}

// Draws the table rows of today's stock. Returns fewer than `DrawnItemCount` rows if the table does not contain enough
// suitable ones.
std::vector<int> DrawRowIds() {
    const std::vector<int> weights = GetWeights();
    std::vector<int> drawnIds;
    for (int attempt = 0; attempt < MaxAttempts && drawnIds.size() < DrawnItemCount; attempt++) {
        const int rowIndex = MathExtension::RandomIndexRate(weights, GetPurchaseRandomStream());
        const NewBlackMarketEntity& row = *std::next(Base::NewBlackMarket.begin(), rowIndex);
        if (CanBeNextItem(row, drawnIds)) drawnIds.push_back(row.ID);
    }
    return drawnIds;
}

// Creates the first item of the stock: diamonds for watching an ad.
BlackMarketItemSave CreateFreeItem() {
    const LootData diamonds(CurrencyType::Diamond, FreeDiamonds);
    const CurrencyData noPrice{.Type = CurrencyType::Diamond, .Value = 0};
    return {.Id = 0, .Data = ToText(diamonds), .IsAds = true, .Price = noPrice};
}

BlackMarketItemSave CreateItem(int itemId, const NewBlackMarketEntity& row) {
    constexpr int itemForAdId = 1;  // the first drawn item; only the free diamonds come before it
    const CurrencyData* price = row.Price.AsCurrency();
    return {.Id = itemId,
            .Data = ToText(row.Item),
            .IsAds = itemId == itemForAdId,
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
    const std::vector<int> drawnRowIds = DrawRowIds();
    duplicate = drawnRowIds;  // stored under this misleading name
    BlackMarketItems = {CreateFreeItem()};
    for (int rowId : drawnRowIds) {
        const int itemId = int(BlackMarketItems.size());
        BlackMarketItems.push_back(CreateItem(itemId, Base::NewBlackMarket[rowId]));
    }
}

bool BlackMarketSave::CanRefreshItems() const { return RefreshCount < Tuning().RefreshNumberPerDay; }

bool BlackMarketSave::TrySellItem(const BlackMarketItemSave& item, DateTime stockDate) {
    BlackMarketItemSave* currentItem = FindEntry(BlackMarketItems, item.Id);
    const bool isStillInStock = stockDate == LastRefreshTime && currentItem && currentItem->Data == item.Data;
    if (!isStillInStock) return true;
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
