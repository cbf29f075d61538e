#pragma once
#include "content/Loot.h"
#include "content/store/Money.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"
#include "panels/ads/ButtonFreeTicketStatus.h"
#include "save/player/DailyLimits.h"

// A pack of diamonds or coins in the shop. The first pack of each currency is a reward for watching an ad, a few times
// per day. The derived classes for diamonds and coins call ShowPack().
class UIPackItem : public RecordView<> {
public:
    Image* imgPack = nullptr;
    Text *txtQuantity = nullptr, *txtTag = nullptr, *txtPrice = nullptr, *txtTime = nullptr;
    Object *objTag = nullptr, *objPrice = nullptr, *frameADS = nullptr;
    ButtonFreeTicketStatus* buttonFreeStatus = nullptr;  // shows how many ads are left today
    FIELDS(imgPack, txtQuantity, txtTag, txtPrice, txtTime, objTag, objPrice, frameADS, buttonFreeStatus)
    ACTIONS(OnClick, WatchAd)

    void WatchAd();
    // Buys the pack.
    virtual void OnClick() {}

protected:
    struct PackDescription {
        std::string Picture;
        PackageTag Tag = PackageTag::None;
        bool IsForAd = false;  // whether the pack is a reward for watching an ad
        CurrencyData Content;
    };
    // Shows a pack and calls Redraw(). So derived classes first set their own members.
    void ShowPack(const PackDescription& pack);
    void Redraw() override;
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }

    // The daily limit for packs of this currency that are a reward for watching an ad.
    virtual DailyLimitSave& GetDailyAdLimit() const { return Save::DailyGem; }
    virtual int GetMaxAdsPerDay() const { return 0; }
    int GetRemainingAds() const;
    // Whether the player gets the pack for an ad instead of a price. When no ads are left today, the pack has a price.
    virtual bool ShowsAdButton() const { return isForAds && GetRemainingAds() > 0; }

    bool isForAds = false;
    CurrencyData content;
};
