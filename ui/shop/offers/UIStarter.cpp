// The two packs for new players, with their pop-up and menu button.
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/UIView.h"
#include "save/player/Offers.h"
#include "save/store/Sale.h"
#include "ui/menu/UIBaseButtonMainMenu.h"
#include "ui/shop/Checkout.h"
#include "ui/shop/offers/OfferView.h"

namespace {
// Returns the time for which at least one of the packs is still on sale.
TimeSpan GetLongestTimeLeft() {
    TimeSpan longestTimeLeft;
    for (OfferType pack : {OfferType::Starter, OfferType::Vip}) {
        if (!IsOfferAvailable(pack)) continue;
        longestTimeLeft = std::max(longestTimeLeft, Save::Offer.UnlockedOffers().at(pack).GetTimeLeft());
    }
    return longestTimeLeft;
}

// The card of a pack in the pop-up.
class UIStarterPack : public OfferView {
public:
    ACTIONS(OnClick)

    // Shows the pack if it is on sale, and hides it otherwise.
    void Load() {
        const bool isOnSale = IsOfferAvailable(type);
        Owner().SetActive(isOnSale);
        if (isOnSale) ShowOffer(type);
    }
    void OnClick() { Checkout::StartPurchase(GetOfferData().Product); }
};
COMPONENT(UIStarterPack, OfferView);

// The pop-up with both packs.
class UIStarter : public UIBackableView {
public:
    Text* txtEnd = nullptr;
    UIStarterPack *packStarter = nullptr, *packVip = nullptr;
    FIELDS_AFTER(UIBackableView, txtEnd, packStarter, packVip)

    void Show() override {
        UIBackableView::Show();
        packStarter->Load();
        packVip->Load();
        RunWhileOpen(CountDown());
    }

private:
    void OnWake() override { Listen(On::PurchaseRewarded, &UIStarter::OnPurchaseRewarded); }

    void OnPurchaseRewarded(const std::string& productId) {
        const bool isOneOfThesePacks =
            productId == packStarter->GetOfferData().Product || productId == packVip->GetOfferData().Product;
        if (IsActive() && isOneOfThesePacks) Hide();  // the menu button still leads to the other pack
    }

    Routine CountDown() {
        while (GetLongestTimeLeft() > TimeSpan()) {
            txtEnd->SetText(MathExtension::Show(GetLongestTimeLeft()));
            co_await Seconds(1);
        }
        Hide();
    }
};
COMPONENT(UIStarter, UIBackableView);

// The menu button that opens the pop-up. Its name is a misspelled "starter offer icon".
class UIStaterOfferIcon : public UIBaseButtonMainMenu {
    void OnWake() override { Listen(On::BuyOffer, &UIStaterOfferIcon::CheckShowButton); }

    bool IsEnable() const override { return GetLongestTimeLeft() > TimeSpan(); }
    std::optional<TimeSpan> GetRemainingTime() const override { return GetLongestTimeLeft(); }
};
COMPONENT(UIStaterOfferIcon, UIBaseButtonMainMenu);
}  // namespace
