#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "ui/menu/TopUp.h"

// A button that buys an offer, either for diamonds or for watching an ad.
class UITopUpItem : public Component {
public:
    Image *backgroundImg = nullptr, *icon = nullptr;
    Text *amountEnergyTxt = nullptr, *diamondCostTxt = nullptr, *dailyLeftTimeTxt = nullptr;
    Box *buttonGemObj = nullptr, *buttonAdsObj = nullptr;
    // Widths of the item that is sold for diamonds, and of the item for watching an ad, in pixels.
    float WidthBig = 390, WidthSmall = 390;
    FIELDS(backgroundImg, icon, amountEnergyTxt, diamondCostTxt, dailyLeftTimeTxt, buttonGemObj, buttonAdsObj, WidthBig,
           WidthSmall)
    ACTIONS(OnClickBuy)

    void SetItem(const TopUp& newOffer, PaymentMethod newPaymentMethod, const std::string& iconName);
    void OnClickBuy() { offer->Buy(paymentMethod); }

private:
    const TicketPriceEntity& GetPrice() const { return (*offer->Prices)[paymentMethod]; }
    void ShowAmountAndPrice();
    void ShowRemainingPurchases();

    const TopUp* offer = nullptr;
    PaymentMethod paymentMethod = PaymentMethod::Diamond;
};

// A pop-up with all ways to buy an offer.
class UITopUp : public RecordView<UIBackableView> {
public:
    Object* contentParentItem = nullptr;
    const Template* itemPrefab = nullptr;
    FIELDS_AFTER(UIBackableView, contentParentItem, itemPrefab)

    void Show() override;

protected:
    void Redraw() override;

    // Derived classes set the offer and its picture in OnWake().
    const TopUp* offer = nullptr;
    std::string picture;
};
