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
    FillRows(*contentParentItem, *itemPrefab, offer->Prices, showItem);
}

void UITopUpItem::SetItem(const TopUp& newOffer, BuyEnergyType paymentMethod, const std::string& iconName) {
    offer = &newOffer;
    type = paymentMethod;
    const TicketPriceEntity& price = offer->Prices[type];
    const bool isPaidWithDiamonds = type == BuyEnergyType::Diamond;
    GetComponent<Box>()->W = isPaidWithDiamonds ? WidthBig : WidthSmall;
    backgroundImg->SetPicture("EnergyFrame/" + GetEnumName(type));
    icon->SetPicture(iconName);
    amountEnergyTxt->SetText("x" + std::to_string(price.AmountEnergy));
    diamondCostTxt->SetText(std::to_string(price.Cost));
    buttonGemObj->Owner().SetActive(isPaidWithDiamonds);
    buttonAdsObj->Owner().SetActive(!isPaidWithDiamonds);
    ShowRemainingPurchases();
}

void UITopUpItem::ShowRemainingPurchases() {
    const int remainingPurchases = offer->Limits.GetRemainingClaims(type);
    const int dailyLimit = offer->Prices[type].DailyLeft;
    if (offer->ShowsLimit) dailyLeftTimeTxt->SetTerm("LIMIT", {Format("{0}/{1}", remainingPurchases, dailyLimit)});
    else dailyLeftTimeTxt->SetTerm("EnergyPopup/DailyLeft", {remainingPurchases});
    const bool isDisabled = offer->DisablesButtonAtLimit && remainingPurchases == 0;
    buttonAdsObj->Grey = isDisabled;
    buttonGemObj->Grey = isDisabled;
}

COMPONENT(UITopUpItem);
COMPONENT(UITopUp, UIBackableView);
