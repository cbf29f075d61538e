#include "ui/menu/TopUp.h"

#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"

void TopUp::Buy(PaymentMethod paymentMethod) const {
    const int soldAmount = (*Prices)[paymentMethod].AmountEnergy;
    if (Limits->GetRemainingClaims(paymentMethod) < 1) ShowToast(SpentToast);
    else if (IsFull(soldAmount)) ShowToast(FullToast);
    else if (paymentMethod == PaymentMethod::Diamond) BuyForDiamonds();
    else Rewards::ShowRewardedAd([this] { GrantIfBelowDailyLimit(PaymentMethod::Ads); });
}

void TopUp::BuyForDiamonds() const {
    const int price = (*Prices)[PaymentMethod::Diamond].Cost;
    const bool isPaid = Pay({CurrencyType::Diamond, uint64_t(price)});
    if (isPaid) GrantIfBelowDailyLimit(PaymentMethod::Diamond);
}

void TopUp::GrantIfBelowDailyLimit(PaymentMethod paymentMethod) const {
    const int soldAmount = (*Prices)[paymentMethod].AmountEnergy;
    const bool isWithinLimit = Limits->UseDailyClaim(paymentMethod);
    if (isWithinLimit) Grant(soldAmount);
}
