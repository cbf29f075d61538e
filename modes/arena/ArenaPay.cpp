#include "modes/arena/ArenaPay.h"

#include "content/arena/Arena.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "save/Loot.h"
#include "save/player/User.h"

ArenaPay ArenaPay::Of(int place, std::map<CurrencyType, uint64_t> collected) {
    for (const LootData& reward : Base::TopPvP[place].Reward)
        if (auto* money = reward.Currency()) collected[money->Type] += money->Value;

    ArenaPay pay;
    for (auto [type, amount] : collected) {
        if (type == CurrencyType::Medal && place >= PlaceMedal::Podium) pay.MedalsLost = amount;
        else pay.Gains.emplace_back(type, amount);
    }
    return pay;
}

void ArenaPay::Grant() const {
    Utils::Loot(Gains, "Arena");
    Save::User.SubtractCurrency(CurrencyType::Medal, MedalsLost);
    Save::MarkChanged();
}
