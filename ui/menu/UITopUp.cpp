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

void UITopUpItem::SetItem(const TopUp& newOffer, BuyEnergyType topUpType, const std::string& picture) {
    offer = &newOffer;
    type = topUpType;
    const TicketPriceEntity& price = offer->Prices[type];
    Get<Box>()->W = type == BuyEnergyType::Diamond ? WidthBig : WidthSmall;
    backgroundImg->SetPicture("EnergyFrame/" + NameOf(type));
    icon->SetPicture(picture);
    amountEnergyTxt->SetText("x" + std::to_string(price.AmountEnergy));
    diamondCostTxt->SetText(std::to_string(price.Cost));
    buttonGemObj->Owner().SetActive(type == BuyEnergyType::Diamond);
    buttonAdsObj->Owner().SetActive(type == BuyEnergyType::Ads);

    int remaining = offer->Limits.GetRemaining(type);
    if (offer->ShowsLimit)
        dailyLeftTimeTxt->SetTerm("LIMIT", {Format("{0}/{1}", remaining, offer->Prices[type].DailyLeft)});
    else dailyLeftTimeTxt->SetTerm("EnergyPopup/DailyLeft", {remaining});
    bool isGrey = offer->GreysOutUsedUp && remaining == 0;
    buttonAdsObj->Grey = isGrey;
    buttonGemObj->Grey = isGrey;
}

COMPONENT(UITopUpItem)
COMPONENT(UITopUp, UIBackableView)
