#include "modes/arena/ArenaReward.h"

#include "content/arena/Arena.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/Loot.h"
#include "save/player/User.h"

ArenaReward ArenaReward::Calculate(int rank, std::map<CurrencyType, uint64_t> collectedCurrencies) {
    for (const LootData& reward : Base::TopPvP[rank].Reward)
        if (auto* currency = reward.AsCurrency()) collectedCurrencies[currency->Type] += currency->Value;

    ArenaReward result;
    for (auto [type, amount] : collectedCurrencies) {
        if (type == CurrencyType::Medal && rank >= PlaceMedal::MedalCount) result.MedalsLost = amount;
        else result.Gains.emplace_back(type, amount);
    }
    return result;
}

void ArenaReward::Grant() const {
    Utils::Loot(Gains, "Arena");
    Save::User.SubtractCurrency(CurrencyType::Medal, MedalsLost);
    Save::MarkRecordsChanged();
}
