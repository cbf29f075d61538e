#pragma once
#include "ui/shop/offers/OfferView.h"

// The card of an offer in the shop. A tap opens the offer's pop-up.
class UIOfferItem : public OfferView {
public:
    Object* face = nullptr;  // grey if the offer is sold out
    Object *objPrice = nullptr, *objPurchase = nullptr;
    Object* value = nullptr;  // badge that says how much more the rewards are worth than their price
    FIELDS_AFTER(OfferView, face, objPrice, objPurchase, value)
    ACTIONS(OnClick)

    // Updates the card. If the offer is not available, hides the card, or shows it in gray if `remainsVisible` is true.
    void UpdateCard(bool remainsVisible);
    // Whether the offer was available at the last update.
    bool ShowsAvailableOffer() const { return IsBuy; }
    // Whether the offer has run out since the last update, so that the card is outdated.
    bool HasJustRunOut() const;
    void OnClick();

private:
    bool IsBuy = false;  // see ShowsAvailableOffer()
};

// Two packs side by side. Visible while at least one pack can be bought. The other pack then remains visible in gray.
class UICouplePack : public Component {
public:
    std::vector<UIOfferItem*> packs;
    FIELDS(packs)

    void UpdateCards();
};
