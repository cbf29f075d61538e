// A menu button that shows the available offers in turn.
#include "engine/screen/Motion.h"
#include "panels/SceneRoot.h"
#include "save/Search.h"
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
constexpr OfferType ShownOffers[] = {BlueDragon, RedDragon, Key2, Key1, Ultimate, Supreme, BattlePass};

// Whether the offer is on sale and its initial period has not ended. Some packs stay in the shop after that period.
bool IsNew(OfferType type) { return IsOfferAvailable(type) && Save::Offer.Dictionary.at(type).IsRunTime(); }

void ShowInShop(OfferType pack) {
    GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Shop);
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
        Save::Offer.CheckOpen();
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

    // Shows the next offer. There must be at least one.
    void ShowNextOffer() {
        UpdateQueue();
        shownOffer = queue.front();
        std::ranges::rotate(queue, queue.begin() + 1);  // moves the offer to the end
        secondsOnDisplay = 1;
        icon->SetPicture("Offer/" + GetEnumName(shownOffer));
        pulse.Stop();
        pulse = Pulse(icon->Owner());
    }

    void UpdateQueue() {
        std::erase_if(queue, std::not_fn(IsNew));
        for (OfferType offer : ShownOffers)
            if (IsNew(offer) && !IsPairedOfferQueued(offer)) AddIfMissing(queue, offer);
    }

    // Whether the other pack of a pair is in the queue. One pack represents both.
    bool IsPairedOfferQueued(OfferType offer) const {
        const std::optional<OfferType> pairedOffer = FindPairedOffer(offer);
        return pairedOffer && Contains(queue, *pairedOffer);
    }

    OfferType shownOffer = None;
    std::vector<OfferType> queue;  // offers in the order in which the button will show them
    int secondsOnDisplay = 0;      // seconds for which the button has shown the offer, rounded up
    Tween pulse;
};
COMPONENT(UIOfferIcon, UIBaseButtonMainMenu);
}  // namespace
