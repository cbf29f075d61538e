#include "ui/shop/market/UIBlackMarketItem.h"

#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"

namespace {
// Sells the item that the player has chosen, even if the market has changed since then. `stockDate` is the date on
// which the market offered the item.
void BuyItem(const BlackMarketItemSave& item, DateTime stockDate) {
    const bool hasPrice = !item.IsAds;
    if (hasPrice && !CanPay(item.Price)) return;
    const bool isAvailable = Save::BlackMarket.MarkItemAsSold(item, stockDate);
    if (!isAvailable) return;
    if (hasPrice) Pay(item.Price);
    Rewards::GrantAndShow({item.GetReward()}, "Black Market");
    On::BuyBlackMarket.Post(item.Id);
}
}  // namespace

void UIBlackMarketItem::SetView(const BlackMarketItemSave& newItem) {
    item = newItem;
    UIRewardItem::ReplaceIcons({item.GetReward()}, *goods);
    imgIconPrice->SetPicture("Icon/" + GetEnumName(item.Price.Type));
    tmpPrice->SetText(MathExtension::Show(double(item.Price.Value)));
    ads->SetActive(!item.IsSoldOut && item.IsAds);
    price->SetActive(!item.IsSoldOut && !item.IsAds);
    soldOut->SetActive(item.IsSoldOut);
}

void UIBlackMarketItem::ClickBuy() {
    if (item.IsSoldOut) return;
    const DateTime stockDate = Save::BlackMarket.LastRefreshTime;
    auto buyItem = [chosenItem = item, stockDate] { BuyItem(chosenItem, stockDate); };
    if (item.IsAds) Rewards::ShowRewardedAd(buyItem, R_BlackMarket);
    else GetPanel<UIConfirm>().Ask(ConfirmType::YesNo, "Warning", "BlackMarketBuyConfirm", buyItem);
}

COMPONENT(UIBlackMarketItem)
