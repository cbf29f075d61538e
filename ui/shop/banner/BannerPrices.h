#pragma once
#include "content/progression/Banner.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"

// Shows the prices of one draw and of ten draws, in keys or diamonds.
class BannerPrices : public RecordView<> {
public:
    Text *gemOpenOneTimeTMP = nullptr, *gemOpenTenTimeTMP = nullptr;
    Image *iconCurrencyOpen1X = nullptr, *iconCurrencyOpen10X = nullptr;
    FIELDS(gemOpenOneTimeTMP, gemOpenTenTimeTMP, iconCurrencyOpen1X, iconCurrencyOpen10X)

    void ShowPrices(const SBannerEntity& newBanner);

protected:
    void Redraw() override;

private:
    const SBannerEntity* banner = nullptr;
};
