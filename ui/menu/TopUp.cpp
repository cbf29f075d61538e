#include "ui/menu/TopUp.h"

#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"

void TopUp::Buy(BuyEnergyType type) const {
    if (Limits.GetRemaining(type) < 1) return ShowToast(SpentToast);
    if (IsFull(Prices[type].AmountEnergy)) return ShowToast(FullToast);
    auto grant = [this, type] {
        if (Limits.UseOne(type)) Grant(Prices[type].AmountEnergy);
    };
    if (type == BuyEnergyType::Ads) return Rewards::ShowRewardedAd(grant);

    if (Pay({CurrencyType::Diamond, uint64_t(Prices[type].Cost)})) grant();
}
