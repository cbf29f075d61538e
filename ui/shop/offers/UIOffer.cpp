/*
 * Shows one offer in a pop-up. OpenOffer() stores the type before it calls Show(), which reads it
 * for the card, the clip and the countdown. The pop-up closes when the offer is no longer
 * available or its product has been bought.
 */
#include "ui/shop/offers/UIOffer.h"

#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/Offers.h"
#include "save/store/Sale.h"
#include "ui/shop/Checkout.h"

void UIOffer::OpenOffer(OfferType offer) {
    auto& popup = static_cast<UIOffer&>(*UISceneLoader::S().FindOrCreatePanel("UIOffer"));
    // While the pop-up is open, another call leaves the displayed offer and its countdown as they
    // are.
    if (popup.IsActive()) return;
    popup.type = offer;
    popup.Show();
}

void UIOffer::OnWake() { Listen(On::PurchaseRewarded, &UIOffer::OnPurchaseRewarded); }

void UIOffer::Show() {
    UIBackableView::Show();
    view->ShowOffer(type);
    RunWhileOpen(RunCountdown());
    const std::string clip = "Offer" + GetEnumName(type);
    const bool hasClip = VideoClip::Exists(clip);
    player->Owner().SetActive(hasClip);
    if (hasClip) player->PlayLooping(clip);
}

void UIOffer::Hide() {
    player->Stop();
    UIBackableView::Hide();
}

Routine UIOffer::RunCountdown() {
    while (IsOfferAvailable(type)) {
        view->ShowRemainingTime();
        co_await Seconds(1);
    }
    Hide();
}

void UIOffer::OnClick() { Checkout::StartPurchase(view->GetOfferData().Product); }

void UIOffer::OnPurchaseRewarded(const std::string& productId) {
    if (IsActive() && productId == view->GetOfferData().Product) Hide();
}

COMPONENT(UIOffer, UIBackableView);
