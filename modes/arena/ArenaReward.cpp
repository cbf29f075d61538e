#include "modes/arena/ArenaReward.h"

#include "content/arena/Arena.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/Loot.h"
#include "save/player/User.h"

namespace {
using CurrencyAmounts = std::map<CurrencyType, uint64_t>;

CurrencyAmounts AddRankReward(CurrencyAmounts amounts, int rank) {
    for (const LootData& reward : Base::TopPvP[rank].Reward)
        if (auto* currency = reward.AsCurrency()) amounts[currency->Type] += currency->Value;
    return amounts;
}
}  // namespace

ArenaReward ArenaReward::Calculate(int rank, std::map<CurrencyType, uint64_t> collectedCurrencies) {
    const bool areMedalsPenalty = rank >= PlaceMedal::MedalCount;
    const CurrencyAmounts totalAmounts = AddRankReward(std::move(collectedCurrencies), rank);
    ArenaReward result;
    for (auto [type, amount] : totalAmounts) {
        const bool isPenalty = type == CurrencyType::Medal && areMedalsPenalty;
        if (isPenalty) result.MedalsLost = amount;
        else result.Gains.emplace_back(type, amount);
    }
    return result;
}

void ArenaReward::Grant() const {
    Utils::Loot(Gains, "Arena");
    Save::User.SubtractCurrency(CurrencyType::Medal, MedalsLost);
    Save::MarkRecordsChanged();
}
