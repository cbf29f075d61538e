/*
 * Sells coins for diamonds, and offers the first row of the gold table for an ad. A click pays
 * first, then grants the coins, then starts their flight to the counter. The price button stays
 * locked until no coins are flying.
 */
#include "ui/shop/UIGoldItem.h"

#include "engine/sound/Sound.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Pay.h"
#include "save/Loot.h"
#include "save/Tuning.h"
#include "ui/shop/ButtonLock.h"

COMPONENT(UIGoldItem, UIPackItem);

static bool AreCoinsFlying() {
    const CurrencyBar* coinCounter = CurrencyBar::FindVisibleCounter(CurrencyType::Coin);
    return coinCounter && coinCounter->HasFlyingIcons();
}

int UIGoldItem::GetMaxAdsPerDay() const { return Tuning().ADS_CoinOneDay; }

void UIGoldItem::Set(const GoldEntity& pack) {
    price = pack.Price;
    txtPrice->SetText(std::to_string(price));
    ShowPack({.Picture = "Gold/" + std::to_string(pack.Id),
              .Tag = pack.Tag,
              .IsForAd = pack.Id == Base::Gold[0].Id,
              .Content = {CurrencyType::Coin, uint64_t(pack.Quantity)}});
}

void UIGoldItem::OnClick() {
    const bool isPaid = Pay({CurrencyType::Diamond, uint64_t(price)});
    if (!isPaid) return;
    Sound::Play("UICommon/coin_float");
    Utils::Loot({content}, "Gold Shop");
    if (auto* counter = CurrencyBar::FindVisibleCounter(content.Type))
        counter->AnimateGain(content.Value, Owner().WorldPosition());
    // Runs after AnimateGain(), because the lock ends as soon as no coins are flying. Started
    // earlier, it could end at once.
    Run(LockUntilCoinsArrive(), Segment::Real);
}

Routine UIGoldItem::LockUntilCoinsArrive() {
    const ButtonLock priceLock(*objPrice);
    co_await Until([] { return !AreCoinsFlying(); });
}
