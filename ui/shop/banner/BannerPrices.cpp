/*
 * Shows what one draw and ten draws of a banner cost, each with its own icon, so the two prices
 * may be in different currencies.
 */
#include "ui/shop/banner/BannerPrices.h"

#include "engine/base/Format.h"
#include "save/player/BannerDraw.h"
#include "save/player/User.h"

namespace {
void ShowPrice(const CurrencyData& price, Image& icon, Text& label) {
    icon.SetPicture("Icon/" + GetEnumName(price.Type));
    // Keys appear as owned and needed, for example "3/10", but diamonds only as the price.
    const bool showsOwnedAmount = price.Type != CurrencyType::Diamond;
    if (showsOwnedAmount) label.SetText(Format("{0}/{1}", Save::User.Currency[price.Type], price.Value));
    else label.SetText(std::to_string(price.Value));
}
}  // namespace

void BannerPrices::ShowPrices(const SBannerEntity& newBanner) {
    // Keeps a pointer, not a copy, so the entity must outlive later redraws.
    banner = &newBanner;
    Redraw();
}

void BannerPrices::Redraw() {
    if (!banner) return;
    const CurrencyData singleDrawPrice = BannerDraw::GetPrice(*banner, 1);
    const CurrencyData tenDrawsPrice = BannerDraw::GetPrice(*banner, 10);
    ShowPrice(singleDrawPrice, *iconCurrencyOpen1X, *gemOpenOneTimeTMP);
    ShowPrice(tenDrawsPrice, *iconCurrencyOpen10X, *gemOpenTenTimeTMP);
}

COMPONENT(BannerPrices);
