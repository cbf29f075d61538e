/*
 * Holds what diamond and coin packs share: drawing the pack, counting down to the daily reset and
 * giving the content for an ad. ShowPack() stores the state, and Redraw() derives the buttons, the
 * ad count and the countdown from it, so it can be repeated as time passes or claims are used.
 */
#include "ui/shop/UIPackItem.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/rewards/Rewards.h"
#include "save/player/General.h"

COMPONENT(UIPackItem);

static TimeSpan GetTimeUntilDailyReset() {
    const DateTime lastReset = Save::General.LastTimeOut;
    return lastReset.AddDays(1) - UnbiasedTime::UtcNow();
}

void UIPackItem::ShowPack(const PackDescription& pack) {
    isForAds = pack.IsForAd;
    content = pack.Content;
    imgPack->SetPicture(pack.Picture);
    txtQuantity->SetText(std::to_string(content.Value));
    const bool hasTag = pack.Tag != PackageTag::None;
    if (hasTag) txtTag->SetTerm(GetEnumName(pack.Tag));
    objTag->SetActive(hasTag);
    Redraw();
}

int UIPackItem::GetRemainingAds() const { return GetDailyAdLimit().GetRemainingClaims(BuyEnergyType::Ads); }

void UIPackItem::Redraw() {
    const bool showsAdButton = ShowsAdButton();
    frameADS->SetActive(showsAdButton);
    objPrice->SetActive(!showsAdButton);
    buttonFreeStatus->SetLabelForAd(Format("{0}/{1}", GetRemainingAds(), GetMaxAdsPerDay()));
    txtTime->Owner().SetActive(isForAds);
    txtTime->SetText(Tr("REFRESH_TIME_SHOP", MathExtension::Show(GetTimeUntilDailyReset())));
}

void UIPackItem::WatchAd() {
    if (GetRemainingAds() == 0) return;
    // Holds a copy of the content and a reference to the limit instead of `this`, so it grants the
    // right goods even if the entry shows another pack by then.
    auto grantContent = [&dailyLimit = GetDailyAdLimit(), goods = content] {
        const bool isWithinLimit = dailyLimit.UseDailyClaim(BuyEnergyType::Ads);
        if (isWithinLimit) Rewards::GrantAndShow({goods});
    };
    Rewards::ShowRewardedAd(grantContent);
}
