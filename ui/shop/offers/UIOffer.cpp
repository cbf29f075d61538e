#include "ui/shop/offers/UIOffer.h"

#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/Offers.h"
#include "save/store/Sale.h"
#include "ui/shop/Checkout.h"

void UIOffer::OpenFor(OfferType type) {
    auto& popup = static_cast<UIOffer&>(*UISceneLoader::S().Find("UIOffer"));
    if (popup.IsActive()) return;
    popup.type = type;
    popup.Show();
}

void UIOffer::OnWake() { Listen(On::PurchaseRewarded, &UIOffer::OnPurchaseRewarded); }

void UIOffer::Show() {
    UIBackableView::Show();
    view->Set(type);
    RunWhileOpen(CountDown());
    std::string clip = "Offer" + NameOf(type);
    player->Owner().SetActive(VideoClip::Exists(clip));
    if (player->Owner().IsSelfActive()) player->Play(clip, true);
}

void UIOffer::Hide() {
    player->Stop();
    UIBackableView::Hide();
}

Routine UIOffer::CountDown() {
    while (IsOnSale(type)) {
        view->ShowTime();
        co_await Seconds(1);
    }
    Hide();
}

void UIOffer::OnClick() { Checkout::StartPurchase(view->GetRow().Product); }

void UIOffer::OnPurchaseRewarded(const std::string& product) {
    if (IsActive() && product == view->GetRow().Product) Hide();
}

COMPONENT(UIOffer, UIBackableView)
