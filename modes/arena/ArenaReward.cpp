#include "modes/arena/ArenaReward.h"

#include "content/arena/Arena.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/Loot.h"
#include "save/player/User.h"

namespace {
using CurrencyAmounts = std::map<CurrencyType, uint64_t>;

bool IsBelowPodium(int rank) { return rank >= PlaceMedal::MedalCount; }  // ranks count from 0

CurrencyAmounts AddAmountsForRank(CurrencyAmounts amounts, int rank) {
    for (const LootData& reward : Base::TopPvP[rank].Reward)
        if (auto* currency = reward.AsCurrency()) amounts[currency->Type] += currency->Value;
    return amounts;
}
}  // namespace

ArenaReward ArenaReward::Calculate(int rank, std::map<CurrencyType, uint64_t> collectedCurrencies) {
    ArenaReward result;
    CurrencyAmounts gains = AddAmountsForRank(std::move(collectedCurrencies), rank);
    if (IsBelowPodium(rank)) {  // the amount of medals in the table is a penalty
        result.MedalsLost = gains[CurrencyType::Medal];
        gains.erase(CurrencyType::Medal);
    }
    for (auto [currency, amount] : gains) result.Gains.emplace_back(currency, amount);
    return result;
}

void ArenaReward::Grant() const {
    Utils::Loot(Gains, "Arena");
    Save::User.SubtractCurrency(CurrencyType::Medal, MedalsLost);
    Save::MarkRecordsChanged();
}
