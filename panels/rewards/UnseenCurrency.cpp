#include "panels/rewards/UnseenCurrency.h"

#include <list>

#include "save/player/General.h"
#include "save/player/User.h"

namespace {
std::list<std::vector<LootData>> hiddenRewards;  // one entry for each hold

uint64_t SumCurrency(const std::vector<LootData>& rewards, CurrencyType type) {
    uint64_t sum = 0;
    for (const LootData& reward : rewards)
        if (auto* currency = reward.AsCurrency(); currency && currency->Type == type) sum += currency->Value;
    return sum;
}

void UpdateCounters(const std::vector<LootData>& rewards) {
    for (const LootData& reward : rewards)
        if (auto* currency = reward.AsCurrency()) On::ChangeCurrency.Post(currency->Type);
}
}  // namespace

uint64_t UnseenCurrency::GetAmount(CurrencyType type) {
    uint64_t sum = SumCurrency(Save::General.UnseenRewards, type);
    for (const auto& rewards : hiddenRewards) sum += SumCurrency(rewards, type);
    return sum;
}

ScopedHold UnseenCurrency::Hide(const std::vector<LootData>& rewards) {
    auto entry = hiddenRewards.insert(hiddenRewards.end(), rewards);
    UpdateCounters(rewards);
    return ScopedHold([entry] {
        const std::vector<LootData> revealedRewards = std::move(*entry);
        hiddenRewards.erase(entry);
        UpdateCounters(revealedRewards);
    });
}
