// The menu's button that shows one offer after the other.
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
// The later ones come first.
constexpr OfferType Shown[] = {BlueDragon, RedDragon, Key2, Key1, Ultimate, Supreme, BattlePass};

// The packs that have no end in the shop go from here with their time.
bool IsNew(OfferType type) { return IsOnSale(type) && Save::Offer.Dictionary.at(type).IsRunTime(); }

void ShowInShop(OfferType pack) {
    GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Shop);
    UIShop& shop = GetPanel<UIShop>();
    for (OfferView* card : shop.offers->FindAllInChildren<OfferView>())
        if (card->type == pack) shop.ScrollTo(card->Owner());
}

class UIOfferIcon : public UIBaseButtonMainMenu {
public:
    Image* icon = nullptr;
    FIELDS_AFTER(UIBaseButtonMainMenu, icon)

    void OnClicked() override {
        if (FindPartnerPack(type)) return ShowInShop(type);
        UIOffer::OpenFor(type);
        Save::General.Package(type);
    }

private:
    void OnWake() override {
        Save::Offer.CheckOpen();
        Save::MarkChanged();
        Listen(On::BuyOffer, &UIOfferIcon::OnBuyOffer);
    }

    void OnBuyOffer() {
        CheckShowButton();
        if (IsEnable()) Load();
    }

    bool IsEnable() const override { return std::ranges::any_of(Shown, IsNew); }

    void OnSecond() override {
        seconds++;
        if (!IsNew(type) || float(seconds) >= Tuning().TimeRotationalOfferIcon) Load();
    }
    std::string GetCountdownText() override {
        const OfferSave& offer = Save::Offer.Dictionary.at(type);
        return offer.Forever ? "" : MathExtension::Show(offer.GetTimeLeft());
    }

    // Goes on to the next offer; there must be one.
    void Load() {
        std::erase_if(queue, std::not_fn(IsNew));
        for (OfferType offer : Shown) {
            std::optional<OfferType> partner = FindPartnerPack(offer);  // one of them stands for both
            if (IsNew(offer) && !(partner && Contains(queue, *partner))) AddIfMissing(queue, offer);
        }
        type = queue.front();
        std::ranges::rotate(queue, queue.begin() + 1);
        seconds = 1;
        icon->SetPicture("Offer/" + NameOf(type));
        swelling.Stop();
        swelling = Pulse(icon->Owner());
    }

    OfferType type = None;
    std::vector<OfferType> queue;
    int seconds = 0;  // for which this one has been shown
    Tween swelling;
};
COMPONENT(UIOfferIcon, UIBaseButtonMainMenu)
}  // namespace
