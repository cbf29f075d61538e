#include "ui/menu/TopUp.h"

#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"

void TopUp::Buy(BuyEnergyType paymentMethod) const {
    const TicketPriceEntity& price = Prices[paymentMethod];
    auto grant = [this, paymentMethod] {
        if (Limits.UseDailyClaim(paymentMethod)) Grant(Prices[paymentMethod].AmountEnergy);
    };
    if (Limits.GetRemainingClaims(paymentMethod) < 1) ShowToast(SpentToast);
    else if (IsFull(price.AmountEnergy)) ShowToast(FullToast);
    else if (paymentMethod == BuyEnergyType::Ads) Rewards::ShowRewardedAd(grant);
    else if (Pay({CurrencyType::Diamond, uint64_t(price.Cost)})) grant();
}
