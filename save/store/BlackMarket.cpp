#include "save/store/BlackMarket.h"

#include "content/store/BlackMarket.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/Tuning.h"

BlackMarketSave Save::BlackMarket;

namespace {
constexpr uint64_t FreeDiamonds = 50;
constexpr int DrawnItemCount = 5, MaxCopiesOfItem = 2, MaxAttempts = 1000;

// Draws the table rows of today's stock. The player gets the item in the first row for watching an ad. Returns fewer
// than `DrawnItemCount` rows if the table does not contain enough suitable ones.
std::vector<int> DrawRows() {
    auto& rows = Base::NewBlackMarket;
    std::vector<int> weights;
    for (auto& row : rows) weights.push_back(row.ItemChange);

    std::vector<int> drawn;
    for (int attempt = 0; drawn.size() < DrawnItemCount && attempt < MaxAttempts; attempt++) {
        auto& row = *std::next(rows.begin(), MathExtension::RandomIndexRate(weights, GetPurchaseRandom()));
        bool canAdd = drawn.empty() ? row.ISADS : std::ranges::count(drawn, row.ID) < MaxCopiesOfItem;
        if (canAdd) drawn.push_back(row.ID);
    }
    return drawn;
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
    duplicate = DrawRows();
    BlackMarketItems = {{.Data = ToText(LootData(CurrencyType::Diamond, FreeDiamonds)),
                         .IsAds = true,
                         .Price = {CurrencyType::Diamond, 0}}};
    for (int id : duplicate) {
        auto& row = Base::NewBlackMarket[id];
        int itemId = int(BlackMarketItems.size());
        auto* price = row.Price.AsCurrency();
        bool isFirstDrawn = itemId == 1;
        BlackMarketItems.push_back(
            {.Id = itemId, .Data = ToText(row.Item), .IsAds = isFirstDrawn, .Price = price ? *price : CurrencyData()});
    }
}

bool BlackMarketSave::CanRefreshItems() const { return RefreshCount < Tuning().RefreshNumberPerDay; }

bool BlackMarketSave::MarkItemAsSold(const BlackMarketItemSave& item, DateTime stockDate) {
    BlackMarketItemSave* entry = FindEntry(BlackMarketItems, item.Id);
    if (stockDate != LastRefreshTime || !entry || entry->Data != item.Data) return true;
    if (entry->IsSoldOut) return false;
    entry->IsSoldOut = true;
    Save::MarkRecordsChanged();
    return true;
}

void BlackMarketSave::Fix() {
    if (!HasNewDay()) return;
    RefreshNewDay();
    RefreshItems();
}
