// A menu button that shows the available offers in turn. The shop displays some packs as a pair. The button shows only
// one pack of each pair, and then leads to the shop. The base class updates the button every second, and hides it if
// there is no offer.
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
constexpr std::array OffersInOrder{BlueDragon, RedDragon, Key2, Key1, Ultimate, Supreme, BattlePass};

auto GetPosition(OfferType type) { return std::ranges::find(OffersInOrder, type) - OffersInOrder.begin(); }

// Returns the offers that the button shows now: those on sale whose initial period has not ended, without the second
// pack of a pair. Some packs stay in the shop after the initial period.
std::vector<OfferType> GetShownOffers() {
    std::vector<OfferType> shownOffers;
    for (OfferType type : OffersInOrder) {
        const bool isNew = IsOfferAvailable(type) && Save::Offer.UnlockedOffers().at(type).IsOnSale();
        const std::optional<OfferType> pairedOffer = FindPairedOffer(type);
        const bool isPairAlreadyShown = pairedOffer && Contains(shownOffers, *pairedOffer);
        if (isNew && !isPairAlreadyShown) shownOffers.push_back(type);
    }
    return shownOffers;
}

// Returns the offer after `currentOffer`, which may have ended. After the last offer, starts again with the first one.
// `offers` must not be empty.
OfferType GetNextOffer(const std::vector<OfferType>& offers, std::optional<OfferType> currentOffer) {
    if (!currentOffer) return offers.front();
    for (OfferType offer : offers)
        if (GetPosition(offer) > GetPosition(*currentOffer)) return offer;
    return offers.front();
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
        if (!currentOffer) return;
        const bool isSoldInPair = FindPairedOffer(*currentOffer).has_value();
        if (isSoldInPair) ShowInShop(*currentOffer);
        else OpenPopUp(*currentOffer);
    }

private:
    void OnWake() override { Listen(On::BuyOffer, &UIOfferIcon::OnBuyOffer); }

    void OnBuyOffer() {
        CheckShowButton();
        ShowNextOffer();
    }

    // Whether the button is visible.
    bool IsEnable() const override { return !GetShownOffers().empty(); }

    void OnSecondElapsed() override {
        startedSeconds++;
        const bool hasBeenShownLongEnough = float(startedSeconds) >= Tuning().TimeRotationalOfferIcon;
        const bool hasOffer = currentOffer && Contains(GetShownOffers(), *currentOffer);
        if (hasBeenShownLongEnough || !hasOffer) ShowNextOffer();
    }

    std::optional<TimeSpan> GetRemainingTime() const override {
        if (!currentOffer) return {};
        const OfferSave& offer = Save::Offer.UnlockedOffers().at(*currentOffer);
        return offer.Forever ? std::nullopt : std::optional(offer.GetTimeLeft());
    }

    void ShowNextOffer() {
        const std::vector<OfferType> offers = GetShownOffers();
        if (offers.empty()) return;  // the button is hidden
        currentOffer = GetNextOffer(offers, currentOffer);
        startedSeconds = 1;
        icon->SetPicture("Offer/" + GetEnumName(*currentOffer));
        pulse.Stop();
        pulse = Pulse(icon->Owner());
    }

    std::optional<OfferType> currentOffer;  // empty until the button first appears
    int startedSeconds = 0;                 // since the button shows the offer, including the current second
    Tween pulse;
};
COMPONENT(UIOfferIcon, UIBaseButtonMainMenu);
}  // namespace
