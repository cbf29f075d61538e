#pragma once
#include "ui/shop/UIPackItem.h"

// A pack of coins. It costs diamonds.
class UIGoldItem : public UIPackItem {
public:
    void Set(const GoldEntity& pack);
    void OnClick() override;

private:
    DailyLimitSave& GetDailyAdLimit() const override { return Save::DailyCoin; }
    int GetMaxAdsPerDay() const override;
    // Disables the button until the coins have reached the counter.
    Routine LockUntilCoinsArrive();

    int price = 0;  // diamonds
};
