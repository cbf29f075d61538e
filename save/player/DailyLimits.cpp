#include "save/player/DailyLimits.h"

#include "save/Search.h"
#include "save/Tuning.h"

namespace Save {
BonusEnergyCollectionSave BonusEnergy;
DailyGemCollectionSave DailyGem;
DailyCoinCollectionSave DailyCoin;
QuickClaimDoubleCollectionSave QuickClaimDouble;
}  // namespace Save

int DailyGemCollectionSave::GetDailyLimit(BuyEnergyType) const { return Tuning().ADS_GemOneDay; }
int DailyCoinCollectionSave::GetDailyLimit(BuyEnergyType) const { return Tuning().ADS_CoinOneDay; }
int QuickClaimDoubleCollectionSave::GetDailyLimit(BuyEnergyType) const { return Tuning().ADS_DOUBLEIDLEREWARD; }

int DailyLimitSave::GetRemaining(BuyEnergyType type) const {
    return std::max(GetAmount(Dictionary, type).DailyLeft, 0);
}

bool DailyLimitSave::UseOne(BuyEnergyType type) {
    if (GetRemaining(type) < 1) return false;
    Dictionary[type].DailyLeft--;
    Save::MarkChanged();
    return true;
}

void DailyLimitSave::Fix() {
    for (BuyEnergyType type : GetEnumValues<BuyEnergyType>())
        Dictionary.try_emplace(type, DailyLeftSave{GetDailyLimit(type)});
}

void DailyLimitSave::NextDay() {
    for (auto& [type, entry] : Dictionary) entry.DailyLeft = GetDailyLimit(type);
}
