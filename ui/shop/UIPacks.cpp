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
bool IsForAd(const GemEntity& pack) { return &pack == &Base::Gem[0]; }
bool IsForAd(const GoldEntity& pack) { return &pack == &Base::Gold[0]; }

bool AreCoinsFlying() {
    const CurrencyBar* coinCounter = CurrencyBar::FindVisibleCounter(CurrencyType::Coin);
    return coinCounter && coinCounter->HasFlyingIcons();
}

TimeSpan GetTimeUntilDailyReset() {
    const DateTime lastDailyReset = Save::General.LastTimeOut;
    return lastDailyReset.AddDays(1) - UnbiasedTime::UtcNow();
}
}  // namespace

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
    auto grantContent = [&dailyLimit = GetDailyAdLimit(), goods = content] {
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
    const bool doesPurchaseRemoveAds = !isForAds && Save::General.Ads;
    removeAds->SetActive(doesPurchaseRemoveAds);
    const bool isDailyLimitReached = isForAds && GetRemainingAds() == 0;
    GetComponent<Box>()->Grey = isDailyLimitReached;
}

void UIGemItem::ShowFirstPurchaseBonus() {
    const bool hasBonus = !isForAds && Purchases::IsFirstGemPurchase(product);
    const uint64_t bonus = content.Value;  // doubles the content
    objFirstTime->SetActive(hasBonus);
    txtQuantityPlus->Owner().SetActive(hasBonus);
    txtQuantityPlus->SetText("+" + std::to_string(bonus));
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
    if (!isPaid) return;
    Sound::Play("UICommon/coin_float");
    Utils::Loot({content}, "Gold Shop");
    if (auto* counter = CurrencyBar::FindVisibleCounter(content.Type))
        counter->AnimateGain(content.Value, Owner().WorldPosition());
    Run(LockUntilCoinsArrive(), Segment::Real);
}

Routine UIGoldItem::LockUntilCoinsArrive() {
    const ButtonLock priceLock(*objPrice);
    co_await Until([] { return !AreCoinsFlying(); });
}

namespace {
// A section of the shop that sells one currency, for example diamonds. `packs` is the table with its packs.
template <class Item, class Row, ListTable<Row>& packs>
class PackSection : public Component {
public:
    Object* content = nullptr;
    const Template* prb = nullptr;
    FIELDS(content, prb)

protected:
    void OnStart() override {
        FillRows(*content, *prb, packs, [](Item& item, const Row& pack) { item.Set(pack); });
    }
};
using GemSection = PackSection<UIGemItem, GemEntity, Base::Gem>;
using UIShopGold = PackSection<UIGoldItem, GoldEntity, Base::Gold>;

class UIShopGem : public RecordView<GemSection> {
public:
    Object* objOnlyOnce = nullptr;  // visible while at least one pack is doubled
    FIELDS_AFTER(GemSection, objOnlyOnce)

protected:
    void Redraw() override {
        auto isDoubled = [](const GemEntity& pack) { return Purchases::IsFirstGemPurchase(pack.Product); };
        objOnlyOnce->SetActive(std::ranges::any_of(Base::Gem, isDoubled));
    }
};
COMPONENT(UIShopGem);
COMPONENT(UIShopGold);
}  // namespace

COMPONENT(UIPackItem);
COMPONENT(UIGemItem, UIPackItem);
COMPONENT(UIGoldItem, UIPackItem);
