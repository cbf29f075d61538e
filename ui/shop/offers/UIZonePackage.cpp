/*
 * Pages through the packs of the zones passed to SetData(). ShowPage() maps `index` through
 * `zones` to a row of the pack table, and BuyClick() takes the same path, so it buys the pack on
 * display.
 */
#include "ui/shop/offers/UIZonePackage.h"

#include "content/store/Offer.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "panels/rewards/UIRewardItem.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"

void UIZonePackage::SetData(std::vector<int> zonesOnSale) {
    const bool hasChanged = zonesOnSale != zones;
    zones = std::move(zonesOnSale);
    Owner().SetActive(!zones.empty());
    if (zones.empty()) return;
    // An unchanged list keeps its page, so a redraw of the shop does not turn the page under the
    // player.
    ShowPage(hasChanged ? GetLastPageIndex() : index);
}

void UIZonePackage::ShowPage(int newPage) {
    // Needs at least one zone, otherwise the upper limit would be -1, below the lower one.
    index = std::clamp(newPage, 0, GetLastPageIndex());
    ShowPack(Base::ZonePackage[zones[index]]);
    next->SetActive(index < GetLastPageIndex());
    prev->SetActive(index > 0);
}

void UIZonePackage::ShowPack(const ZonePackEntity& pack) {
    constexpr int backgroundCount = 5;
    const int zoneNumber = pack.Id + 1;
    tmpTitle->SetText(Format("{0} {1}", Tr("ZonePackage"), zoneNumber));
    // The backgrounds repeat: the pack with Id 7 has the number 8 in its title and background 2,
    // as 7 % 5 = 2.
    imgBg->SetPicture(Format("FrameZonePack/{0}", pack.Id % backgroundCount));
    imgZone->SetPicture(Format("Zone/{0}", pack.Id));
    UIRewardItem::ReplaceIcons(pack.Reward, *lootContent);
    ShowPriceAndDiscount(pack);
}

void UIZonePackage::ShowPriceAndDiscount(const ZonePackEntity& pack) {
    const std::string priceBeforeDiscount = PurchaseService::FormatPriceBeforeDiscount(pack.Product, pack.SalePercent);
    txtXValue->SetText(Format("X{0}", pack.SaleValue));
    txtPrice->SetText(PurchaseService::FormatPrice(pack.Product));
    txtCost->SetText(priceBeforeDiscount);
}

void UIZonePackage::BuyClick() { Checkout::StartPurchase(Base::ZonePackage[zones[index]].Product); }

COMPONENT(UIZonePackage);
