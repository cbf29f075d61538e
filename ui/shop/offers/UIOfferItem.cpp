/*
 * Draws the offer cards of the shop from the availability that UpdateCard() stores in IsBuy.
 * HasJustRunOut() compares this stored value with the current one, so it stays true until the next
 * update.
 */
#include "ui/shop/offers/UIOfferItem.h"

#include "panels/dialogs/ShowToast.h"
#include "save/player/General.h"
#include "save/player/Offers.h"
#include "save/store/Sale.h"
#include "ui/shop/offers/UIOffer.h"

COMPONENT(UIOfferItem, OfferView);
COMPONENT(UICouplePack);

void UIOfferItem::UpdateCard(bool remainsVisible) {
    IsBuy = IsOfferAvailable(type);
    const bool isVisible = IsBuy || remainsVisible;
    Owner().SetActive(isVisible);
    if (!isVisible) return;
    ShowOffer(type);
    face->GetComponent<Box>()->Grey = !IsBuy;
    objPrice->SetActive(IsBuy);
    objPurchase->SetActive(!IsBuy);
}

bool UIOfferItem::HasJustRunOut() const { return IsBuy && !IsOfferAvailable(type); }

void UIOfferItem::OnClick() {
    // Asks again instead of reading IsBuy, because the offer may have run out since the last
    // update.
    if (!IsOfferAvailable(type)) {
        ShowToast("You have run out of purchases");
        return;
    }
    UIOffer::OpenOffer(type);
    if (!isPack) Save::General.Package(type);  // counts the offer for the statistics
}

void UICouplePack::UpdateCards() {
    for (UIOfferItem* pack : packs) {
        const bool isUnlocked = Save::Offer.Dictionary.contains(pack->type);
        pack->UpdateCard(/*remainsVisible=*/isUnlocked);
    }
    // Must follow the loop, because the updates set the values that are read here.
    Owner().SetActive(std::ranges::any_of(packs, &UIOfferItem::ShowsAvailableOffer));
}
