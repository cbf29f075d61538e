#pragma once
#include "panels/UIView.h"
#include "panels/video/PlayVideo.h"
#include "ui/shop/offers/OfferView.h"

// A pop-up with all details of an offer and the button that buys it.
class UIOffer : public UIBackableView {
public:
    OfferType type = OfferType::None;
    OfferView* view = nullptr;
    PlayVideo* player = nullptr;  // replaces the picture if the offer has a clip
    FIELDS_AFTER(UIBackableView, type, view, player)
    ACTIONS(OnClick)

    // Opens the pop-up for an offer that is available to the player.
    static void OpenOffer(OfferType offer);
    void Show() override;
    void Hide() override;
    void OnClick();

protected:
    void OnWake() override;

private:
    void OnPurchaseRewarded(const std::string& productId);
    Routine RunCountdown();
};
