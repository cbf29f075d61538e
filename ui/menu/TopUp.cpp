#include "ui/menu/TopUp.h"

#include "panels/dialogs/Tell.h"
#include "panels/rewards/Rewards.h"
#include "save/player/User.h"

void TopUp::Buy(BuyEnergyType way, std::function<void()> bought) const {
    if (Limits.Left(way) < 1) return Tell(SpentToast);
    if (IsFull()) return Tell(FullToast);
    auto grant = [this, way, bought] {
        if (!Limits.Use(way)) return;
        Give(Prices[way].AmountEnergy);
        bought();
    };
    if (way == BuyEnergyType::Ads) return Rewards::WatchFor(grant);

    CurrencyData price{CurrencyType::Diamond, uint64_t(Prices[way].Cost)};
    if (!Save::User.HasCurrency(price)) return Tell("You don't have enough diamond");
    Save::User.SubtractCurrency(price);
    grant();
}
