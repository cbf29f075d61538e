#include "modes/arena/ArenaReward.h"

#include "content/arena/Arena.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/Loot.h"
#include "save/player/User.h"

ArenaReward ArenaReward::Calculate(int rank, std::map<CurrencyType, uint64_t> collectedCurrencies) {
    std::map<CurrencyType, uint64_t> totalAmounts = std::move(collectedCurrencies);
    for (const LootData& rankReward : Base::TopPvP[rank].Reward)
        if (auto* currency = rankReward.AsCurrency()) totalAmounts[currency->Type] += currency->Value;

    const bool losesMedals = rank >= PlaceMedal::MedalCount;
    ArenaReward result;
    for (auto [type, amount] : totalAmounts) {
        if (type == CurrencyType::Medal && losesMedals) result.MedalsLost = amount;
        else result.Gains.emplace_back(type, amount);
    }
    return result;
}

void ArenaReward::Grant() const {
    Utils::Loot(Gains, "Arena");
    Save::User.SubtractCurrency(CurrencyType::Medal, MedalsLost);
    Save::MarkRecordsChanged();
}
