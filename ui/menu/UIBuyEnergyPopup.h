#pragma once
#include "content/store/Tickets.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "panels/UIView.h"

// One way to get energy: for diamonds or for an ad, so many times a day.
class UIBuyEnergyItem : public Component {
public:
    Image *backgroundImg = nullptr, *adsIcon = nullptr;
    Text *amountEnergyTxt = nullptr, *diamondCostTxt = nullptr, *dailyLeftTimeTxt = nullptr;
    Object *buttonGemObj = nullptr, *buttonAdsObj = nullptr;
    FIELDS(backgroundImg, adsIcon, amountEnergyTxt, diamondCostTxt, dailyLeftTimeTxt, buttonGemObj, buttonAdsObj)
    ACTIONS(OnClickBuyEnergy)

    void SetItem(const TicketPriceEntity& offer);
    void OnClickBuyEnergy();

protected:
    void OnWake() override;

private:
    void RefreshUI();
    void BuyByDiamond();
    void BuyByAds();

    BuyEnergyType type = BuyEnergyType::Diamond;
};

// Where energy can be had at once.
class UIBuyEnergyPopup : public UIBackableView {
public:
    Object* contentParentItem = nullptr;
    const Template* itemPrefab = nullptr;
    FIELDS_AFTER(UIBackableView, contentParentItem, itemPrefab)

    void Show() override;
};
