#include "ui/menu/TopUp.h"

#include "panels/dialogs/Tell.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"

void TopUp::Buy(BuyEnergyType way) const {
    if (Limits.GetRemaining(way) < 1) return Tell(SpentToast);
    if (IsFull(Prices[way].AmountEnergy)) return Tell(FullToast);
    auto grant = [this, way] {
        if (Limits.UseOne(way)) Give(Prices[way].AmountEnergy);
    };
    if (way == BuyEnergyType::Ads) return Rewards::WatchFor(grant);

    if (Pay({CurrencyType::Diamond, uint64_t(Prices[way].Cost)})) grant();
}
