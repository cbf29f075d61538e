#include "ui/shop/banner/BannerPrices.h"

#include "engine/base/Format.h"
#include "save/player/BannerDraw.h"
#include "save/player/User.h"

namespace {
void ShowPrice(const CurrencyData& price, Image& icon, Text& label) {
    icon.SetPicture("Icon/" + GetEnumName(price.Type));
    if (price.Type == CurrencyType::Diamond) label.SetText(std::to_string(price.Value));
    else label.SetText(Format("{0}/{1}", Save::User.Currency[price.Type], price.Value));
}
}  // namespace

void BannerPrices::ShowPrices(const SBannerEntity& banner) {
    entity = &banner;
    Redraw();
}

void BannerPrices::Redraw() {
    if (!entity) return;
    ShowPrice(BannerDraw::GetPrice(*entity, 1), *iconCurrencyOpen1X, *gemOpenOneTimeTMP);
    ShowPrice(BannerDraw::GetPrice(*entity, 10), *iconCurrencyOpen10X, *gemOpenTenTimeTMP);
}

COMPONENT(BannerPrices)
