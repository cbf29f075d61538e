#pragma once
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "panels/ads/ButtonFreeTicketStatus.h"

// The rewards for a player who has been away. The player can multiply them by watching an ad.
class UIOfflineReward : public UIBackableView {
public:
    Object* lootContent = nullptr;
    Text* txtDes = nullptr;
    ButtonFreeTicketStatus* txtClaimAds = nullptr;
    FIELDS_AFTER(UIBackableView, lootContent, txtDes, txtClaimAds)
    ACTIONS(OnClickClaim, OnClickClaimX3)

    void Show() override;
    void OnClickClaim();
    void ClaimMultipliedRewardsForAd();
    void OnClickClaimX3() { ClaimMultipliedRewardsForAd(); }
    bool AndroidBackClick() override;

private:
    Text& Description() const { return *txtDes; }
    ButtonFreeTicketStatus& AdButtonLabel() const { return *txtClaimAds; }
};
