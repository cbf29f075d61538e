#pragma once
#include "ui/shop/UIPackItem.h"

// A pack of diamonds.
class UIGemItem : public UIPackItem {
public:
    Object* objFirstTime = nullptr;   // visible if the first purchase of the pack is doubled
    Text* txtQuantityPlus = nullptr;  // additional diamonds of the first purchase
    Object* removeAds = nullptr;      // visible until a purchase has removed the ads
    FIELDS_AFTER(UIPackItem, objFirstTime, txtQuantityPlus, removeAds)

    void Set(const GemEntity& pack);
    void OnClick() override;

private:
    void Redraw() override;
    DailyLimitSave& GetDailyAdLimit() const override { return Save::DailyGem; }
    int GetMaxAdsPerDay() const override;
    // A pack for an ad has no price. Its button becomes grey when no ads are left.
    bool ShowsAdButton() const override { return isForAds; }

    std::string product;  // empty if the pack is a reward for watching an ad
};
