#include "save/store/BlackMarket.h"

#include "content/store/BlackMarket.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/Tuning.h"

BlackMarketSave Save::BlackMarket;

LootData BlackMarketItemSave::Reward() const {
    LootData reward;
    FromText(Data, reward);
    return reward;
}

bool BlackMarketSave::HasNewDay() const { return UnbiasedTime::UtcNow() - LastRefreshTime >= TimeSpan::FromDays(1); }

void BlackMarketSave::RefreshNewDay() {
    RefreshCount = 0;
    LastRefreshTime = UnbiasedTime::UtcNow();
}

void BlackMarketSave::RefreshItems() {
    auto& rows = Base::NewBlackMarket;
    std::vector<int> weights;
    for (auto& row : rows) weights.push_back(row.ItemChange);

    // The first drawn row is one for an ad, and no row comes more than twice. A table that cannot give that gives less.
    duplicate.clear();
    for (int tries = 0; duplicate.size() < 5 && tries < 1000; tries++) {
        auto& row = *std::next(rows.begin(), MathExtension::RandomIndexRate(weights, PaidChance()));
        if (duplicate.empty() ? row.ISADS : std::ranges::count(duplicate, row.ID) < 2) duplicate.push_back(row.ID);
    }

    BlackMarketItems = {
        {.Data = ToText(LootData(CurrencyType::Diamond, 50)), .IsAds = true, .Price = {CurrencyType::Diamond, 0}}};
    for (int id : duplicate) {
        auto& row = rows[id];
        int place = int(BlackMarketItems.size());
        auto* price = row.Price.Currency();
        BlackMarketItems.push_back({place, ToText(row.Item), place == 1, price ? *price : CurrencyData()});
    }
}

bool BlackMarketSave::CanRefresh() const { return RefreshCount < Tuning().RefreshNumberPerDay; }

bool BlackMarketSave::Sell(const BlackMarketItemSave& chosen) {
    BlackMarketItemSave* entry = FindEntry(BlackMarketItems, chosen.Id);
    if (!entry || entry->Data != chosen.Data) return true;
    if (entry->IsSoldOut) return false;
    entry->IsSoldOut = true;
    Save();
    return true;
}

void BlackMarketSave::Fix() {
    if (!HasNewDay()) return;
    RefreshNewDay();
    RefreshItems();
}
