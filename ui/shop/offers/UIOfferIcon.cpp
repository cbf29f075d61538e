// A menu button that shows the available offers in turn. The shop displays some packs as a pair. The button shows only
// one pack of each pair.
#include "engine/screen/Motion.h"
#include "panels/SceneRoot.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/player/Offers.h"
#include "save/store/Sale.h"
#include "ui/menu/UIBaseButtonMainMenu.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/shop/offers/UIOffer.h"

namespace {
using enum OfferType;
// Offers that the button can show, in this order.
constexpr std::array ShownOffers{BlueDragon, RedDragon, Key2, Key1, Ultimate, Supreme, BattlePass};

// Whether the offer is on sale and its initial period has not ended. Some packs stay in the shop after that period.
bool IsNew(OfferType type) { return IsOfferAvailable(type) && Save::Offer.Dictionary.at(type).IsOnSale(); }

// Whether the offer is new, and is not the second pack of a pair whose first pack is new, too.
bool CanShow(OfferType type) {
    const std::optional<OfferType> pairedOffer = FindPairedOffer(type);
    const bool isFirstOfPair =
        !pairedOffer || std::ranges::find(ShownOffers, type) < std::ranges::find(ShownOffers, *pairedOffer);
    return IsNew(type) && (isFirstOfPair || !IsNew(*pairedOffer));
}

// Returns the offer that follows `shownOffer`, or the first one after the last. There must be at least one.
OfferType GetNextOffer(OfferType shownOffer) {
    auto offers = ShownOffers;
    const auto shown = std::ranges::find(offers, shownOffer);
    if (shown != offers.end()) std::ranges::rotate(offers, shown + 1);
    return *std::ranges::find_if(offers, CanShow);
}

void ShowInShop(OfferType pack) {
    GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Shop);
    UIShop& shop = GetPanel<UIShop>();
    for (OfferView* offerCard : shop.offers->FindComponentsInChildren<OfferView>())
        if (offerCard->type == pack) shop.ScrollTo(offerCard->Owner());
}

void OpenPopUp(OfferType offer) {
    UIOffer::OpenOffer(offer);
    Save::General.Package(offer);  // counts the offer for the statistics
}

class UIOfferIcon : public UIBaseButtonMainMenu {
public:
    Image* icon = nullptr;
    FIELDS_AFTER(UIBaseButtonMainMenu, icon)

    void OnClicked() override {
        const bool isSoldInPair = FindPairedOffer(shownOffer).has_value();  // only the shop shows both packs of a pair
        if (isSoldInPair) ShowInShop(shownOffer);
        else OpenPopUp(shownOffer);
    }

private:
    void OnWake() override {
        Save::Offer.CheckOpen();  // unlocks offers whose conditions are now met
        Save::MarkRecordsChanged();
        Listen(On::BuyOffer, &UIOfferIcon::OnBuyOffer);
    }

    void OnBuyOffer() {
        CheckShowButton();
        if (IsEnable()) ShowNextOffer();
    }

    bool IsEnable() const override { return std::ranges::any_of(ShownOffers, IsNew); }

    // Called only while IsEnable() is true, so there is at least one offer.
    void OnSecondElapsed() override {
        secondsOnDisplay++;
        const bool hasBeenShownLongEnough = float(secondsOnDisplay) >= Tuning().TimeRotationalOfferIcon;
        if (!IsNew(shownOffer) || hasBeenShownLongEnough) ShowNextOffer();
    }
    std::optional<TimeSpan> GetRemainingTime() const override {
        const OfferSave& offer = Save::Offer.Dictionary.at(shownOffer);
        if (offer.Forever) return {};
        return offer.GetTimeLeft();
    }

    void ShowNextOffer() {
        shownOffer = GetNextOffer(shownOffer);
        secondsOnDisplay = 1;
        icon->SetPicture("Offer/" + GetEnumName(shownOffer));
        pulse.Stop();
        pulse = Pulse(icon->Owner());
    }

    OfferType shownOffer = None;  // set in the first second
    int secondsOnDisplay = 0;     // seconds for which the button has shown the offer, rounded up
    Tween pulse;
};
COMPONENT(UIOfferIcon, UIBaseButtonMainMenu);
}  // namespace
