/*
 * Fills a pop-up with one buy button for each price of an offer. Redraw() hands every row the same
 * offer but the payment method of its own price, and the row derives its look, price and remaining
 * purchases from these two. The offer must be set before Show(), because Redraw() dereferences it.
 */
#include "ui/menu/UITopUp.h"

#include "engine/base/Format.h"
#include "engine/screen/FillRows.h"

void UITopUp::Show() {
    UIBackableView::Show();
    Redraw();
}

void UITopUp::Redraw() {
    auto showItem = [this](UITopUpItem& item, const TicketPriceEntity& price) {
        item.SetItem(*offer, price.Type, picture);
    };
    FillRows(*contentParentItem, *itemPrefab, *offer->Prices, showItem);
}

void UITopUpItem::SetItem(const TopUp& newOffer, PaymentMethod newPaymentMethod, const std::string& iconName) {
    // Both fields come first, since GetPrice() looks up the price through them for the texts
    // below.
    offer = &newOffer;
    paymentMethod = newPaymentMethod;
    const bool isPaidWithDiamonds = paymentMethod == PaymentMethod::Diamond;
    GetComponent<Box>()->W = isPaidWithDiamonds ? WidthBig : WidthSmall;
    backgroundImg->SetPicture("EnergyFrame/" + GetEnumName(paymentMethod));
    icon->SetPicture(iconName);
    buttonGemObj->Owner().SetActive(isPaidWithDiamonds);
    buttonAdsObj->Owner().SetActive(!isPaidWithDiamonds);
    ShowAmountAndPrice();
    ShowRemainingPurchases();
}

void UITopUpItem::ShowAmountAndPrice() {
    const int soldAmount = GetPrice().AmountEnergy;
    amountEnergyTxt->SetText("x" + std::to_string(soldAmount));
    diamondCostTxt->SetText(std::to_string(GetPrice().Cost));
}

void UITopUpItem::ShowRemainingPurchases() {
    const int remainingPurchases = offer->Limits->GetRemainingClaims(paymentMethod);
    const int dailyLimit = GetPrice().DailyLeft;
    if (offer->ShowsLimit) dailyLeftTimeTxt->SetTerm("LIMIT", {Format("{0}/{1}", remainingPurchases, dailyLimit)});
    else dailyLeftTimeTxt->SetTerm("EnergyPopup/DailyLeft", {remainingPurchases});
    // An offer without DisablesButtonAtLimit keeps its buttons ungreyed even with 0 purchases
    // left.
    const bool isDisabled = offer->DisablesButtonAtLimit && remainingPurchases == 0;
    buttonAdsObj->Grey = isDisabled;
    buttonGemObj->Grey = isDisabled;
}

COMPONENT(UITopUpItem);
COMPONENT(UITopUp, UIBackableView);
