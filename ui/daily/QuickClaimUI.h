#pragma once
#include "content/store/IdleReward.h"
#include "engine/screen/Text.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "save/store/IdleReward.h"

// The quick claim panel. It grants the idle rewards of four hours at once, for diamonds or for watching an ad.
class QuickClaimUI : public RecordView<UIBackableView> {
public:
    Object *quickClaimContent = nullptr, *quickClaimGemButton = nullptr, *quickClaimADSButton = nullptr;
    Text *txtQuickClaim = nullptr, *txtPrice = nullptr;
    Text *amountGemQuickClaim = nullptr, *amountADSQuickClaim = nullptr;
    FIELDS_AFTER(UIBackableView, quickClaimContent, quickClaimGemButton, quickClaimADSButton, txtQuickClaim, txtPrice,
                 amountGemQuickClaim, amountADSQuickClaim)
    ACTIONS(QuickClaimGem, QuickClaimADS)

    void Show() override;
    void ClaimForDiamonds();
    void QuickClaimGem() { ClaimForDiamonds(); }
    void ClaimForAd();
    void QuickClaimADS() { ClaimForAd(); }

private:
    // Clear names for the parts of the panel.
    Text& Description() const { return *txtQuickClaim; }
    Object& RewardIcons() const { return *quickClaimContent; }
    Object& DiamondButton() const { return *quickClaimGemButton; }
    Text& RemainingDiamondClaims() const { return *amountGemQuickClaim; }
    Object& AdButton() const { return *quickClaimADSButton; }
    Text& RemainingAdClaims() const { return *amountADSQuickClaim; }

    void Redraw() override;
};
