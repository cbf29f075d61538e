#include "ui/shop/PurchasedGoods.h"

#include "engine/sound/Sound.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Rewards.h"

namespace {
void FlyIntoCounter(const CurrencyData& currency, CurrencyBar& counter, RewardAnimation animation) {
    constexpr Point screenCenter;
    const bool isStream = animation == RewardAnimation::Stream;
    if (!isStream) Sound::Play("UICommon/coin_float");
    counter.AnimateGain(currency.Value, screenCenter, isStream ? IconArrival::OneByOne : IconArrival::Together);
}
}  // namespace

void ShowPurchasedGoods(const PurchaseProcess& purchase) {
    if (purchase.Reward.empty()) return;
    // Only products with a single currency have another animation than the pop-up.
    const CurrencyData* currency = purchase.Reward.front().AsCurrency();
    const bool canFly = currency && purchase.Animation != RewardAnimation::PopUp;
    CurrencyBar* counter = canFly ? CurrencyBar::FindVisibleCounter(currency->Type) : nullptr;
    if (counter) FlyIntoCounter(*currency, *counter, purchase.Animation);
    else Rewards::Show(purchase.Reward);
}
