#include "ui/shop/offers/UIZonePackage.h"

#include "content/store/Offer.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "panels/rewards/UIRewardItem.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"

namespace {
constexpr int Backgrounds = 5;
}

void UIZonePackage::SetData(std::vector<int> zonesOnSale) {
    int page = zonesOnSale == zones ? index : int(zonesOnSale.size()) - 1;
    zones = std::move(zonesOnSale);
    Owner().SetActive(!zones.empty());
    if (!zones.empty()) ShowPage(page);
}

void UIZonePackage::ShowPage(int pageIndex) {
    index = std::clamp(pageIndex, 0, int(zones.size()) - 1);
    const ZonePackEntity& pack = Base::ZonePackage[zones[index]];
    tmpTitle->SetText(Format("{0} {1}", Tr("ZonePackage"), pack.Id + 1));
    txtXValue->SetText(Format("X{0}", pack.SaleValue));
    imgBg->SetPicture(Format("FrameZonePack/{0}", pack.Id % Backgrounds));
    imgZone->SetPicture(Format("Zone/{0}", pack.Id));
    UIRewardItem::ReplaceIcons(pack.Reward, *lootContent);
    txtPrice->SetText(PurchaseService::FormatPriceBeforeDiscount(pack.Product));
    txtCost->SetText(PurchaseService::FormatPriceBeforeDiscount(pack.Product, pack.SalePercent));
    next->SetActive(index + 1 < int(zones.size()));
    prev->SetActive(index > 0);
}

void UIZonePackage::BuyClick() { Checkout::StartPurchase(Base::ZonePackage[zones[index]].Product); }

COMPONENT(UIZonePackage)
