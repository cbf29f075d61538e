#include "save/store/BlackMarket.h"

#include "content/store/BlackMarket.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/Tuning.h"

BlackMarketSave Save::BlackMarket;

namespace {
constexpr uint64_t FreeDiamonds = 50;
constexpr int DrawnWares = 5, MostOfARow = 2, MostTries = 1000;

// The first is one for an ad. A table that has too few rows gives less.
std::vector<int> DrawRows() {
    auto& rows = Base::NewBlackMarket;
    std::vector<int> weights;
    for (auto& row : rows) weights.push_back(row.ItemChange);

    std::vector<int> drawn;
    for (int tries = 0; drawn.size() < DrawnWares && tries < MostTries; tries++) {
        auto& row = *std::next(rows.begin(), MathExtension::RandomIndexRate(weights, PaidRandom()));
        bool mayCome = drawn.empty() ? row.ISADS : std::ranges::count(drawn, row.ID) < MostOfARow;
        if (mayCome) drawn.push_back(row.ID);
    }
    return drawn;
}
}  // namespace

LootData BlackMarketItemSave::Reward() const {
    LootData reward;
    FromText(Data, reward);
    return reward;
}

bool BlackMarketSave::HasNewDay() const { return UnbiasedTime::HasNewDay(LastRefreshTime); }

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
        int place = int(BlackMarketItems.size());
        auto* price = row.Price.Currency();
        BlackMarketItems.push_back({place, ToText(row.Item), place == 1, price ? *price : CurrencyData()});
    }
}

bool BlackMarketSave::CanRefresh() const { return RefreshCount < Tuning().RefreshNumberPerDay; }

bool BlackMarketSave::MarkAsSold(const BlackMarketItemSave& item, DateTime stockDate) {
    BlackMarketItemSave* entry = FindEntry(BlackMarketItems, item.Id);
    if (stockDate != LastRefreshTime || !entry || entry->Data != item.Data) return true;
    if (entry->IsSoldOut) return false;
    entry->IsSoldOut = true;
    Save::MarkChanged();
    return true;
}

void BlackMarketSave::Fix() {
    if (!HasNewDay()) return;
    RefreshNewDay();
    RefreshItems();
}
