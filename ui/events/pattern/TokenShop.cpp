#include "engine/screen/FillRows.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/rewards/UIRewardItem.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// One thing that an event's tokens buy.
class TokenShopItem : public Component {
public:
    Object *contentItem = nullptr, *buttonSellout = nullptr, *notiObject = nullptr;
    Box* buttonBuy = nullptr;
    Text *limitTxt = nullptr, *costTxt = nullptr;
    Image* token = nullptr;
    FIELDS(contentItem, buttonSellout, notiObject, buttonBuy, limitTxt, costTxt, token)
    ACTIONS(BuyExchange)

    void SetUp(const EventSpec& of, const ShopItemEntity& shown) {
        event = &of;
        item = &shown;
        const CurrencyShop& shop = *event->Shop;
        UIRewardItem::ShowAll({shop.GetGoods(shown)}, *contentItem);
        limitTxt->SetTerm(shop.LimitTerm, {shop.GetBoughtCount(shown.Id), shown.Limit});
        costTxt->SetText(std::to_string(shown.Price));
        token->SetPicture(event->GetTokenIcon());
        buttonBuy->Grey = !shop.CanAfford(shown);
        buttonBuy->Owner().SetActive(shop.IsAvailable(shown));
        buttonSellout->SetActive(!shop.IsAvailable(shown));
        notiObject->SetActive(shop.CanAfford(shown));
    }
    void BuyExchange() { event->Shop->Buy(*item, event->Window); }

private:
    const EventSpec* event = nullptr;
    const ShopItemEntity* item = nullptr;
};
COMPONENT(TokenShopItem)

// The page on which they are spent.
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
COMPONENT(TokenShop)
}  // namespace
