/*
 * Keeps a countdown of the claims left today for each payment method. BringUpToDate() gives
 * missing entries a full limit, UseDailyClaim() takes from them, and OnDailyReset() refills them,
 * while the derived classes supply only the limit.
 */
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

int DailyLimitSave::GetRemainingClaims(BuyEnergyType paymentMethod) const {
    return std::max(GetValueOrDefault(Dictionary, paymentMethod).DailyLeft, 0);
}

bool DailyLimitSave::UseDailyClaim(BuyEnergyType paymentMethod) {
    if (GetRemainingClaims(paymentMethod) < 1) return false;
    Dictionary[paymentMethod].DailyLeft--;
    Save::MarkRecordsChanged();
    return true;
}

void DailyLimitSave::BringUpToDate() {
    // try_emplace() leaves existing entries alone, so claims already used today stay used, and a
    // changed limit reaches them only at the next daily reset.
    for (BuyEnergyType type : GetEnumValues<BuyEnergyType>())
        Dictionary.try_emplace(type, DailyLeftSave{GetDailyLimit(type)});
}

void DailyLimitSave::OnDailyReset() {
    for (auto& [type, entry] : Dictionary) entry.DailyLeft = GetDailyLimit(type);
}
