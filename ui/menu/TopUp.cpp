#include "ui/menu/TopUp.h"

#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"

void TopUp::Buy(BuyEnergyType paymentMethod) const {
    if (Limits.GetRemainingClaims(paymentMethod) < 1) return ShowToast(SpentToast);
    if (IsFull(Prices[paymentMethod].AmountEnergy)) return ShowToast(FullToast);
    auto grant = [this, paymentMethod] {
        if (Limits.UseDailyClaim(paymentMethod)) Grant(Prices[paymentMethod].AmountEnergy);
    };
    if (paymentMethod == BuyEnergyType::Ads) return Rewards::ShowRewardedAd(grant);

    if (Pay({CurrencyType::Diamond, uint64_t(Prices[paymentMethod].Cost)})) grant();
}
