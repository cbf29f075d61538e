#pragma once
#include "content/Loot.h"
#include "content/store/Money.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/ads/ButtonFreeTicketStatus.h"
#include "save/player/DailyLimits.h"

// A pack of diamonds or coins. The first pack of each currency is free for watching an ad, a few times per day.
class UIPackItem : public RecordView<> {
public:
    Image* imgPack = nullptr;
    Text *txtQuantity = nullptr, *txtTag = nullptr, *txtPrice = nullptr, *txtTime = nullptr;
    Object *objTag = nullptr, *objPrice = nullptr, *frameADS = nullptr;
    ButtonFreeTicketStatus* buttonFreeStatus = nullptr;  // shows how many ads are left today
    FIELDS(imgPack, txtQuantity, txtTag, txtPrice, txtTime, objTag, objPrice, frameADS, buttonFreeStatus)
    ACTIONS(OnClick, WatchAd)

    void WatchAd();
    virtual void OnClick() {}

protected:
    virtual DailyLimitSave& GetDailyAdLimit() const { return Save::DailyGem; }
    virtual int GetMaxAdsPerDay() const { return 0; }
    int GetRemainingAds() const;
    // Whether the player gets the pack for an ad instead of a price. When no ads are left today, the pack has a price.
    virtual bool ShowsAdButton() const { return isForAds && GetRemainingAds() > 0; }
    struct PackDescription {
        std::string Picture;
        PackageTag Tag = PackageTag::None;
        bool IsForAd = false;  // whether the pack is a reward for watching an ad
        CurrencyData Content;
    };
    // Shows a pack and calls Redraw(). So subclasses first set their own members for the pack.
    void ShowPack(const PackDescription& pack);
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }
    void Redraw() override;

    bool isForAds = false;
    CurrencyData content;
};

class UIGemItem : public UIPackItem {
public:
    Object* objFirstTime = nullptr;  // visible if the first purchase of the pack is doubled
    Text* txtQuantityPlus = nullptr;
    Object* removeAds = nullptr;  // visible until a purchase has removed the ads
    FIELDS_AFTER(UIPackItem, objFirstTime, txtQuantityPlus, removeAds)

    void Set(const GemEntity& pack);
    void OnClick() override;

protected:
    DailyLimitSave& GetDailyAdLimit() const override { return Save::DailyGem; }
    int GetMaxAdsPerDay() const override;
    // A pack of diamonds for an ad has no price. Its button becomes grey when no ads are left.
    bool ShowsAdButton() const override { return isForAds; }
    void Redraw() override;

private:
    // Shows the additional diamonds that the player gets with the first purchase of the pack.
    void ShowFirstPurchaseBonus();

    std::string product;
};

class UIGoldItem : public UIPackItem {
public:
    void Set(const GoldEntity& pack);
    void OnClick() override;

protected:
    DailyLimitSave& GetDailyAdLimit() const override { return Save::DailyCoin; }
    int GetMaxAdsPerDay() const override;

private:
    // Disables the button until the coins have reached the counter.
    Routine LockUntilCoinsArrive();

    int price = 0;
};
