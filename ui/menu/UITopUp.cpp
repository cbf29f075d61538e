#include "ui/menu/UITopUp.h"

#include "engine/base/Format.h"
#include "engine/screen/FillRows.h"

void UITopUp::Show() {
    UIBackableView::Show();
    Redraw();
}

void UITopUp::Redraw() {
    FillRows(*contentParentItem, *itemPrefab, offer->Prices,
             [this](UITopUpItem& item, const TicketPriceEntity& price) { item.SetItem(*offer, price.Type, picture); });
}

void UITopUpItem::SetItem(const TopUp& newOffer, BuyEnergyType paymentMethod, const std::string& iconName) {
    offer = &newOffer;
    type = paymentMethod;
    const TicketPriceEntity& price = offer->Prices[type];
    GetComponent<Box>()->W = type == BuyEnergyType::Diamond ? WidthBig : WidthSmall;
    backgroundImg->SetPicture("EnergyFrame/" + GetEnumName(type));
    icon->SetPicture(iconName);
    amountEnergyTxt->SetText("x" + std::to_string(price.AmountEnergy));
    diamondCostTxt->SetText(std::to_string(price.Cost));
    buttonGemObj->Owner().SetActive(type == BuyEnergyType::Diamond);
    buttonAdsObj->Owner().SetActive(type == BuyEnergyType::Ads);

    int remaining = offer->Limits.GetRemainingClaims(type);
    if (offer->ShowsLimit)
        dailyLeftTimeTxt->SetTerm("LIMIT", {Format("{0}/{1}", remaining, offer->Prices[type].DailyLeft)});
    else dailyLeftTimeTxt->SetTerm("EnergyPopup/DailyLeft", {remaining});
    bool isGrey = offer->DisablesButtonAtLimit && remaining == 0;
    buttonAdsObj->Grey = isGrey;
    buttonGemObj->Grey = isGrey;
}

COMPONENT(UITopUpItem)
COMPONENT(UITopUp, UIBackableView)
