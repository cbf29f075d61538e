/*
 * Fills an event's shop page with one row for each entry of the shop's `Rows`. A redraw hands the
 * event and an item to SetUp(), which keeps pointers to both, so that BuyExchange() can later pass
 * them to the shop.
 */
#include "engine/screen/FillRows.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/rewards/UIRewardItem.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// An item that the player can buy with the event's tokens.
class TokenShopItem : public Component {
public:
    Object *contentItem = nullptr, *buttonSellout = nullptr, *notiObject = nullptr;
    Box* buttonBuy = nullptr;
    Text *limitTxt = nullptr, *costTxt = nullptr;
    Image* token = nullptr;
    FIELDS(contentItem, buttonSellout, notiObject, buttonBuy, limitTxt, costTxt, token)
    ACTIONS(BuyExchange)

    void SetUp(const EventSpec& spec, const ShopItemEntity& newItem) {
        // Only the addresses are kept, so the event and the item must outlive their use here.
        // BuyExchange() dereferences both, so SetUp() has to run first.
        event = &spec;
        item = &newItem;
        const CurrencyShop& shop = *event->Shop;
        // The icon shows what a purchase would grant, which can be the super version of the item's
        // equipment.
        UIRewardItem::ReplaceIcons({shop.GetRewardForPurchase(*item)}, *contentItem);
        limitTxt->SetTerm(shop.LimitTerm, {shop.GetBoughtCount(item->Id), item->Limit});
        costTxt->SetText(std::to_string(item->Price));
        token->SetPicture(event->GetTokenIcon());
        // Availability is checked before the price, so a sold-out item shows its label even if the
        // player has enough tokens.
        if (shop.IsAvailable(*item)) ShowBuyButton(shop.CanAfford(*item));
        else ShowSoldOutLabel();
    }
    // BuyItem() checks everything again and shows a toast if the purchase fails, for example when
    // the button is grey.
    void BuyExchange() { event->Shop->BuyItem(*item, event->Window); }

private:
    void ShowBuyButton(bool isAffordable) {
        buttonBuy->Owner().SetActive(true);
        buttonBuy->Grey = !isAffordable;
        notiObject->SetActive(isAffordable);
        buttonSellout->SetActive(false);
    }
    void ShowSoldOutLabel() {
        buttonBuy->Owner().SetActive(false);
        buttonSellout->SetActive(true);
    }

    const EventSpec* event = nullptr;
    const ShopItemEntity* item = nullptr;
};
COMPONENT(TokenShopItem);

// The page with the shop of an event.
class TokenShop : public EventPart<> {
public:
    Object* content = nullptr;
    const Template* itemPrb = nullptr;
    FIELDS(content, itemPrb)

private:
    void Redraw() override {
        FillRows(*content, *itemPrb, GetSpec().Shop->Rows,
                 [this](TokenShopItem& row, const ShopItemEntity& item) { row.SetUp(GetSpec(), item); });
    }
};
COMPONENT(TokenShop);
}  // namespace
