/*
 * Fills a shop entry for diamonds: the first row of the gem table is earned with an ad, and the
 * others are bought through Checkout. Set() stores the product before it calls ShowPack(), because
 * that ends in Redraw(), which looks the product up.
 */
#include "ui/shop/UIGemItem.h"

#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/store/Purchases.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"

COMPONENT(UIGemItem, UIPackItem);

int UIGemItem::GetMaxAdsPerDay() const { return Tuning().ADS_GemOneDay; }

void UIGemItem::Set(const GemEntity& pack) {
    const bool isForAd = pack.Id == Base::Gem[0].Id;
    product = isForAd ? "" : pack.Product;
    if (!isForAd) txtPrice->SetText(PurchaseService::FormatPrice(product));
    ShowPack({.Picture = "Gem/" + std::to_string(pack.Id),
              .Tag = pack.Tag,
              .IsForAd = isForAd,
              .Content = {CurrencyType::Diamond, uint64_t(pack.Quantity)}});
}

void UIGemItem::Redraw() {
    UIPackItem::Redraw();
    // An ad pack has an empty product, so `isForAds` is tested first and the lookup is skipped.
    const bool isFirstPurchase = !isForAds && Purchases::IsFirstGemPurchase(product);
    objFirstTime->SetActive(isFirstPurchase);
    txtQuantityPlus->Owner().SetActive(isFirstPurchase);
    txtQuantityPlus->SetText("+" + std::to_string(content.Value));  // the first purchase contains twice as much
    removeAds->SetActive(!isForAds && Save::General.Ads);           // any purchase removes the ads
    GetComponent<Box>()->Grey = isForAds && GetRemainingAds() == 0;
}

void UIGemItem::OnClick() { Checkout::StartPurchase(product); }
