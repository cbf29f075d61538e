// The packs of diamonds and coins in the shop. The first pack of each currency is free for watching an ad.
#include "ui/shop/UIPacks.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/store/Purchases.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/ButtonLock.h"
#include "ui/shop/Checkout.h"

namespace {
// The first pack of each table is a reward for watching an ad.
bool IsForAd(const GemEntity& pack) { return pack.Id == Base::Gem[0].Id; }
bool IsForAd(const GoldEntity& pack) { return pack.Id == Base::Gold[0].Id; }

bool AreCoinsFlying() {
    // Without a visible coin counter, this is false, so LockUntilCoinsArrive() has nothing to wait
    // for.
    const CurrencyBar* coinCounter = CurrencyBar::FindVisibleCounter(CurrencyType::Coin);
    return coinCounter && coinCounter->HasFlyingIcons();
}

// Counts from the last reset: if that was at 00:00 and it is now 18:00 on the same day, six hours
// are left.
TimeSpan GetTimeUntilDailyReset() { return Save::General.LastDailyReset.AddDays(1) - UnbiasedTime::UtcNow(); }
}  // namespace

void UIPackItem::ShowPack(const PackDescription& pack) {
    isForAds = pack.IsForAd;
    content = pack.Content;
    imgPack->SetPicture(pack.Picture);
    txtQuantity->SetText(std::to_string(content.Value));
    const bool hasTag = pack.Tag != PackageTag::None;
    if (hasTag) txtTag->SetTerm(GetEnumName(pack.Tag));
    objTag->SetActive(hasTag);
    // Must come last, because Redraw() reads `isForAds` and `content`. It is virtual, so for
    // diamonds it also reads `product`, which Set() has to store before calling ShowPack().
    Redraw();
}

int UIPackItem::GetRemainingAds() const { return GetDailyAdLimit().GetRemainingClaims(BuyEnergyType::Ads); }

void UIPackItem::Redraw() {
    // The derived class decides what happens when no ads are left: a coin pack switches to its
    // price, while a diamond pack keeps its ad button, with a label such as "0/3".
    const bool showsAdButton = ShowsAdButton();
    frameADS->SetActive(showsAdButton);
    objPrice->SetActive(!showsAdButton);
    buttonFreeStatus->SetLabelForAd(Format("{0}/{1}", GetRemainingAds(), GetMaxAdsPerDay()));
    // Depends on the kind of pack, not on the visible button, so a coin pack that has switched to
    // its price still shows the countdown.
    txtTime->Owner().SetActive(isForAds);
    txtTime->SetText(Tr("REFRESH_TIME_SHOP", MathExtension::Show(GetTimeUntilDailyReset())));
}

void UIPackItem::WatchAd() {
    if (GetRemainingAds() == 0) return;
    auto grantContent = [&dailyLimit = GetDailyAdLimit(), goods = content] {
        // Uses a claim only when the reward is due, not when the ad starts. This also checks the
        // limit again: if the last claim was used in the meantime, nothing is granted.
        const bool isWithinLimit = dailyLimit.UseDailyClaim(BuyEnergyType::Ads);
        if (isWithinLimit) Rewards::GrantAndShow({goods});
    };
    Rewards::ShowRewardedAd(grantContent);
}

int UIGemItem::GetMaxAdsPerDay() const { return Tuning().ADS_GemOneDay; }

void UIGemItem::Set(const GemEntity& pack) {
    const bool isForAd = IsForAd(pack);
    product = isForAd ? "" : pack.Product;
    if (!isForAd) txtPrice->SetText(PurchaseService::FormatPrice(product));
    ShowPack({.Picture = "Gem/" + std::to_string(pack.Id),
              .Tag = pack.Tag,
              .IsForAd = isForAd,
              .Content = {CurrencyType::Diamond, uint64_t(pack.Quantity)}});
}

void UIGemItem::Redraw() {
    UIPackItem::Redraw();
    ShowFirstPurchaseBonus();
    removeAds->SetActive(!isForAds && Save::General.Ads);  // any purchase removes the ads
    GetComponent<Box>()->Grey = isForAds && GetRemainingAds() == 0;
}

void UIGemItem::ShowFirstPurchaseBonus() {
    const bool hasBonus = !isForAds && Purchases::IsFirstGemPurchase(product);
    objFirstTime->SetActive(hasBonus);
    txtQuantityPlus->Owner().SetActive(hasBonus);
    // A pack of 500 shows "+500" next to its 500, so the first purchase gives 1000 in total.
    txtQuantityPlus->SetText("+" + std::to_string(content.Value));  // doubles the content
}

void UIGemItem::OnClick() { Checkout::StartPurchase(product); }

int UIGoldItem::GetMaxAdsPerDay() const { return Tuning().ADS_CoinOneDay; }

void UIGoldItem::Set(const GoldEntity& pack) {
    price = pack.Price;
    txtPrice->SetText(std::to_string(price));
    ShowPack({.Picture = "Gold/" + std::to_string(pack.Id),
              .Tag = pack.Tag,
              .IsForAd = IsForAd(pack),
              .Content = {CurrencyType::Coin, uint64_t(pack.Quantity)}});
}

void UIGoldItem::OnClick() {
    const bool isPaid = Pay({CurrencyType::Diamond, uint64_t(price)});
    // If the payment fails, no coins are granted and the button is not locked.
    if (!isPaid) return;
    Sound::Play("UICommon/coin_float");
    Utils::Loot({content}, "Gold Shop");
    // The coins have been granted by now, so a missing counter costs the player only the
    // animation.
    if (auto* counter = CurrencyBar::FindVisibleCounter(content.Type))
        counter->AnimateGain(content.Value, Owner().WorldPosition());
    Run(LockUntilCoinsArrive(), Segment::Real);
}

Routine UIGoldItem::LockUntilCoinsArrive() {
    // A local variable of the coroutine, so it lasts through the wait below and is destroyed when
    // the routine ends.
    const ButtonLock priceLock(*objPrice);
    co_await Until([] { return !AreCoinsFlying(); });
}

COMPONENT(UIPackItem);
COMPONENT(UIGemItem, UIPackItem);
COMPONENT(UIGoldItem, UIPackItem);
