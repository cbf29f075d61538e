#include "save/player/DailyLimits.h"

#include "save/Search.h"
#include "save/Tuning.h"

namespace Save {
BonusEnergyCollectionSave BonusEnergy;
DailyGemCollectionSave DailyGem;
DailyCoinCollectionSave DailyCoin;
QuickClaimDoubleCollectionSave QuickClaimDouble;
}  // namespace Save

int DailyGemCollectionSave::FullAmount(BuyEnergyType) const { return Tuning().ADS_GemOneDay; }
int DailyCoinCollectionSave::FullAmount(BuyEnergyType) const { return Tuning().ADS_CoinOneDay; }
int QuickClaimDoubleCollectionSave::FullAmount(BuyEnergyType) const { return Tuning().ADS_DOUBLEIDLEREWARD; }

int DailyLimitSave::Left(BuyEnergyType way) const { return std::max(AmountOf(Dictionary, way).DailyLeft, 0); }

bool DailyLimitSave::Use(BuyEnergyType way) {
    if (Left(way) < 1) return false;
    Dictionary[way].DailyLeft--;
    Save::Changed();
    return true;
}

void DailyLimitSave::Fix() {
    for (BuyEnergyType way : AllOf<BuyEnergyType>()) Dictionary.try_emplace(way, DailyLeftSave{FullAmount(way)});
}

void DailyLimitSave::NextDay() {
    for (auto& [way, entry] : Dictionary) entry.DailyLeft = FullAmount(way);
}
