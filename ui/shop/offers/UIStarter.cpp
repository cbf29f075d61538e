// The two packs for those who have just begun: their pop-up and its button.
#include "framework/Events.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/UIView.h"
#include "save/player/User.h"
#include "save/store/Offers.h"
#include "ui/menu/UIBaseButtonMainMenu.h"
#include "ui/shop/Till.h"
#include "ui/shop/offers/OfferView.h"

namespace {
// Both packs end with the first.
TimeSpan TimeLeft() { return Save::Offer.Dictionary.at(OfferType::Starter).LastOpenTime - UnbiasedTime::UtcNow(); }

class UIStarterPack : public OfferView {
public:
    ACTIONS(OnClick)

    void Load() {
        Owner().SetActive(Save::Offer.IsOnSale(type));
        if (Owner().IsOn()) Set(type);
    }
    void OnClick() { Till::Pay(Row().Product); }
};
COMPONENT(UIStarterPack, OfferView)

class UIStarter : public UIBackableView {
public:
    Text* txtEnd = nullptr;
    UIStarterPack *packStarter = nullptr, *packVip = nullptr;
    FIELDS_AFTER(UIBackableView, txtEnd, packStarter, packVip)

    void Show() override {
        packStarter->Load();
        packVip->Load();
        UIBackableView::Show();
        RunWhileOpen(CountDown());
    }

private:
    void OnWake() override { Listen(On::PurchaseRewarded, &UIStarter::OnPurchaseRewarded); }

    void OnPurchaseRewarded(const std::string& product) {
        if (IsActive() && (product == packStarter->Row().Product || product == packVip->Row().Product)) Hide();
    }

    Routine CountDown() {
        for (; TimeLeft() >= TimeSpan(); co_await Seconds(1)) txtEnd->Set(MathExtension::Show(TimeLeft()));
        Hide();
    }
};
COMPONENT(UIStarter, UIBackableView)

class UIStaterOfferIcon : public UIBaseButtonMainMenu {
    void OnWake() override { Listen(On::BuyOffer, &UIStaterOfferIcon::CheckShowButton); }

    bool IsEnable() const override {
        using enum OfferType;
        auto& offers = Save::Offer;
        bool areMade = offers.Dictionary.contains(Starter) && offers.Dictionary.contains(Vip);
        if (!areMade || TimeLeft() < TimeSpan()) return false;
        bool ownsBoth = offers.CheckOfferIsOwn(Starter) && offers.CheckOfferIsOwn(Vip);
        return Save::User.HasCompleted(Base::Offer[Starter].Unlock) && !ownsBoth;
    }

    std::string Countdown() override { return MathExtension::Show(TimeLeft()); }
};
COMPONENT(UIStaterOfferIcon, UIBaseButtonMainMenu)
}  // namespace
