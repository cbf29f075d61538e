// The shop's section of offers: single ones, pairs of packs, and the packs of won zones.
#include "panels/RecordView.h"
#include "panels/dialogs/ShowToast.h"
#include "save/player/General.h"
#include "save/player/Offers.h"
#include "save/store/Sale.h"
#include "save/store/ZonePacks.h"
#include "ui/shop/offers/UIOffer.h"
#include "ui/shop/offers/UIZonePackage.h"

namespace {
// An offer's card, which leads to its pop-up.
class UIOfferItem : public OfferView {
public:
    Object* face = nullptr;  // grey once it is sold out
    Object *objPrice = nullptr, *objPurchase = nullptr;
    FIELDS_AFTER(OfferView, face, objPrice, objPurchase)
    ACTIONS(OnClick)

    bool IsBuy = false;  // as it is shown

    void Load(bool isShown) {
        Owner().SetActive(isShown);
        IsBuy = IsOnSale(type);
        if (!isShown) return;
        Set(type);
        face->Get<Box>()->Grey = !IsBuy;
        objPrice->SetActive(IsBuy);
        objPurchase->SetActive(!IsBuy);
    }

    bool HasRunOut() const { return IsBuy && !IsOnSale(type); }

    void OnClick() {
        if (!IsOnSale(type)) return ShowToast("You have run out of purchases");
        UIOffer::OpenFor(type);
        if (!isPack) Save::General.Package(type);
    }
};
COMPONENT(UIOfferItem, OfferView)

// Two packs side by side, as long as one of them can be bought.
class UICouplePack : public Component {
public:
    std::vector<UIOfferItem*> packs;
    FIELDS(packs)

    void Set() {
        for (UIOfferItem* pack : packs) pack->Load(Save::Offer.Dictionary.contains(pack->type));
        Owner().SetActive(std::ranges::any_of(packs, &UIOfferItem::IsBuy));
    }
};
COMPONENT(UICouplePack)

class UIShopOffer : public RecordView<> {
public:
    Object* content = nullptr;
    std::vector<UIOfferItem*> offers;
    std::vector<UICouplePack*> couple;
    UIZonePackage* uiZonePackage = nullptr;
    FIELDS(content, offers, couple, uiZonePackage)

private:
    void OnEnable() override {
        RecordView::OnEnable();
        RunWhileActive(CountDown(), Segment::Real);
    }

    void Redraw() override {
        for (UIOfferItem* offer : offers) offer->Load(IsOnSale(offer->type));
        for (UICouplePack* pair : couple) pair->Set();
        uiZonePackage->SetData(Save::ZonePack.GetZonesOnSale());
        bool hasOffers = std::ranges::any_of(Items(), &UIOfferItem::IsBuy);
        content->SetActive(hasOffers || uiZonePackage->Owner().IsSelfActive());
    }

    Routine CountDown() {
        for (;;) {
            co_await Seconds(1);
            if (std::ranges::any_of(Items(), &UIOfferItem::HasRunOut)) Redraw();
            for (UIOfferItem* item : Items())
                if (item->IsActive()) item->ShowTime();
        }
    }

    std::vector<UIOfferItem*> Items() const { return content->FindAllInChildren<UIOfferItem>(); }
};
COMPONENT(UIShopOffer)
}  // namespace
