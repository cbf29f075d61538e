// A menu button that shows the available offers in turn.
#include "engine/screen/Motion.h"
#include "framework/Texts.h"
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
bool IsNew(OfferType type) { return IsOfferOnSale(type) && Save::Offer.Dictionary.at(type).IsRunTime(); }

void ShowInShop(OfferType pack) {
    GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Shop);
    UIShop& shop = GetPanel<UIShop>();
    for (OfferView* card : shop.offers->FindComponentsInChildren<OfferView>())
        if (card->type == pack) shop.ScrollTo(card->Owner());
}

class UIOfferIcon : public UIBaseButtonMainMenu {
public:
    Image* icon = nullptr;
    FIELDS_AFTER(UIBaseButtonMainMenu, icon)

    void OnClicked() override {
        if (FindPairedOffer(type)) return ShowInShop(type);
        UIOffer::OpenOffer(type);
        Save::General.Package(type);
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

    void OnEverySecond() override {
        seconds++;
        if (!IsNew(type) || float(seconds) >= Tuning().TimeRotationalOfferIcon) ShowNextOffer();
    }
    std::string GetCountdownText() override {
        const OfferSave& offer = Save::Offer.Dictionary.at(type);
        return offer.Forever ? "" : MathExtension::Show(offer.GetTimeLeft());
    }

    // Shows the next offer. There must be at least one.
    void ShowNextOffer() {
        std::erase_if(queue, std::not_fn(IsNew));
        for (OfferType offer : ShownOffers) {
            std::optional<OfferType> partner = FindPairedOffer(offer);  // one pack of a pair represents both
            if (IsNew(offer) && !(partner && Contains(queue, *partner))) AddIfMissing(queue, offer);
        }
        type = queue.front();
        std::ranges::rotate(queue, queue.begin() + 1);
        seconds = 1;
        icon->SetPicture("Offer/" + GetEnumName(type));
        pulse.Stop();
        pulse = Pulse(icon->Owner());
    }

    OfferType type = None;
    std::vector<OfferType> queue;
    int seconds = 0;  // seconds for which the current offer has been visible
    Tween pulse;
};
COMPONENT(UIOfferIcon, UIBaseButtonMainMenu)
}  // namespace
