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

void UIPackItem::ShowPack(const std::string& picture, PackageTag tag, bool forAds, const CurrencyData& newContent) {
    isForAds = forAds;
    content = newContent;
    imgPack->SetPicture(picture);
    txtQuantity->SetText(std::to_string(content.Value));
    if (tag != PackageTag::None) txtTag->SetTerm(GetEnumName(tag));
    objTag->SetActive(tag != PackageTag::None);
    Redraw();
}

void UIPackItem::Redraw() {
    int remaining = GetDailyAdLimit().GetRemainingClaims(BuyEnergyType::Ads);
    frameADS->SetActive(isForAds && remaining > 0);
    objPrice->SetActive(!frameADS->IsSelfActive());
    buttonFreeStatus->SetDefaultText(Format("{0}/{1}", remaining, GetMaxAdsPerDay()));
    TimeSpan timeUntilReset = Save::General.LastTimeOut.AddDays(1) - UnbiasedTime::UtcNow();
    txtTime->Owner().SetActive(isForAds);
    txtTime->SetText(Tr("REFRESH_TIME_SHOP", MathExtension::Show(timeUntilReset)));
}

void UIPackItem::WatchAd() {
    if (GetDailyAdLimit().GetRemainingClaims(BuyEnergyType::Ads) < 1) return;
    Rewards::ShowRewardedAd([&limit = GetDailyAdLimit(), goods = content] {
        if (limit.UseDailyClaim(BuyEnergyType::Ads)) Rewards::GrantAndShow({goods}, "");
    });
}

int UIGemItem::GetMaxAdsPerDay() const { return Tuning().ADS_GemOneDay; }

void UIGemItem::Set(const GemEntity& pack) {
    bool isFree = &pack == &Base::Gem[0];
    product = isFree ? "" : pack.Product;
    if (!isFree) txtPrice->SetText(PurchaseService::FormatPriceBeforeDiscount(product));
    ShowPack("Gem/" + std::to_string(pack.Id), pack.Tag, isFree, {CurrencyType::Diamond, uint64_t(pack.Quantity)});
}

void UIGemItem::Redraw() {
    UIPackItem::Redraw();
    bool isDoubled = !isForAds && Purchases::IsFirstGemPurchase(product);
    objFirstTime->SetActive(isDoubled);
    txtQuantityPlus->Owner().SetActive(isDoubled);
    txtQuantityPlus->SetText("+" + std::to_string(content.Value));
    removeAds->SetActive(!isForAds && Save::General.Ads);
    objPrice->SetActive(!isForAds);
    frameADS->SetActive(isForAds);
    GetComponent<Box>()->Grey = isForAds && GetDailyAdLimit().GetRemainingClaims(BuyEnergyType::Ads) < 1;
}

void UIGemItem::OnClick() { Checkout::StartPurchase(product); }

int UIGoldItem::GetMaxAdsPerDay() const { return Tuning().ADS_CoinOneDay; }

void UIGoldItem::Set(const GoldEntity& pack) {
    price = pack.Price;
    txtPrice->SetText(std::to_string(price));
    bool isFree = &pack == &Base::Gold[0];
    ShowPack("Gold/" + std::to_string(pack.Id), pack.Tag, isFree, {CurrencyType::Coin, uint64_t(pack.Quantity)});
}

void UIGoldItem::OnClick() {
    if (!Pay({CurrencyType::Diamond, uint64_t(price)})) return;
    Sound::Play("UICommon/coin_float");
    Utils::Loot({content}, "Gold Shop");
    if (auto* counter = CurrencyBar::FindVisibleCounter(content.Type))
        counter->AnimateGain(content.Value, Owner().WorldPosition());
    Run(LockUntilCoinsArrive(), Segment::Real);
}

// Disables the button until the coins have reached the counter.
Routine UIGoldItem::LockUntilCoinsArrive() {
    ButtonLock price(*objPrice);
    co_await Until([] {
        CurrencyBar* counter = CurrencyBar::FindVisibleCounter(CurrencyType::Coin);
        return !counter || !counter->IsAnimatingGain();
    });
}

namespace {
// A section of the shop with all packs of a table.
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
COMPONENT(UIShopGem)
COMPONENT(UIShopGold)
}  // namespace

COMPONENT(UIPackItem)
COMPONENT(UIGemItem, UIPackItem)
COMPONENT(UIGoldItem, UIPackItem)
