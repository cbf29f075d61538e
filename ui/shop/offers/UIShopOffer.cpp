// The shop's section with single offers, pairs of packs, and packs for completed zones.
#include "panels/RecordView.h"
#include "panels/dialogs/ShowToast.h"
#include "save/player/General.h"
#include "save/player/Offers.h"
#include "save/store/Sale.h"
#include "save/store/ZonePacks.h"
#include "ui/shop/offers/UIOffer.h"
#include "ui/shop/offers/UIZonePackage.h"

namespace {
// The card of an offer. A tap opens the offer's pop-up.
class UIOfferItem : public OfferView {
public:
    Object* face = nullptr;  // grey if the offer is sold out
    Object *objPrice = nullptr, *objPurchase = nullptr;
    FIELDS_AFTER(OfferView, face, objPrice, objPurchase)
    ACTIONS(OnClick)

    bool IsBuy = false;  // whether the offer was available when Load() was called

    // Shows or hides the card. Offers that have run out can still be visible, but are grey.
    void Load(bool isVisible) {
        Owner().SetActive(isVisible);
        IsBuy = IsOfferAvailable(type);
        if (!isVisible) return;
        ShowOffer(type);
        face->GetComponent<Box>()->Grey = !IsBuy;
        objPrice->SetActive(IsBuy);
        objPurchase->SetActive(!IsBuy);
    }

    // Whether the offer has run out since Load() was called, so that the card is outdated.
    bool HasJustRunOut() const { return IsBuy && !IsOfferAvailable(type); }

    void OnClick() {
        if (!IsOfferAvailable(type)) {
            ShowToast("You have run out of purchases");
            return;
        }
        UIOffer::OpenOffer(type);
        if (!isPack) Save::General.Package(type);  // counts the offer for the statistics
    }
};
COMPONENT(UIOfferItem, OfferView);

// Two packs side by side. Visible while at least one pack can be bought.
class UICouplePack : public Component {
public:
    std::vector<UIOfferItem*> packs;
    FIELDS(packs)

    void Set() {
        for (UIOfferItem* pack : packs) pack->Load(Save::Offer.Dictionary.contains(pack->type));
        Owner().SetActive(std::ranges::any_of(packs, &UIOfferItem::IsBuy));
    }
};
COMPONENT(UICouplePack);

class UIShopOffer : public RecordView<> {
public:
    Object* content = nullptr;
    std::vector<UIOfferItem*> offers;
    std::vector<UICouplePack*> couple;  // pairs of packs
    UIZonePackage* uiZonePackage = nullptr;
    FIELDS(content, offers, couple, uiZonePackage)

private:
    void OnEnable() override {
        RecordView::OnEnable();
        RunWhileActive(CountDown(), Segment::Real);
    }

    void Redraw() override {
        for (UIOfferItem* offer : offers) offer->Load(IsOfferAvailable(offer->type));
        for (UICouplePack* packPair : couple) packPair->Set();
        uiZonePackage->SetData(Save::ZonePack.GetZonesWithUnboughtPack());
        const bool hasOffer = std::ranges::any_of(GetOfferCards(), &UIOfferItem::IsBuy);
        const bool hasZonePack = uiZonePackage->Owner().IsSelfActive();
        content->SetActive(hasOffer || hasZonePack);
    }

    Routine CountDown() {
        while (true) {
            co_await Seconds(1);
            const bool isAnyCardOutdated = std::ranges::any_of(GetOfferCards(), &UIOfferItem::HasJustRunOut);
            if (isAnyCardOutdated) Redraw();
            for (UIOfferItem* offerCard : GetOfferCards())
                if (offerCard->IsActive()) offerCard->ShowRemainingTime();
        }
    }

    std::vector<UIOfferItem*> GetOfferCards() const { return content->FindComponentsInChildren<UIOfferItem>(); }
};
COMPONENT(UIShopOffer);
}  // namespace
