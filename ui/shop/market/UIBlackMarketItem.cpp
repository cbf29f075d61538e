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
    if (Save::BlackMarket.IsSoldOut(item, stockDate)) return;
    Save::BlackMarket.MarkAsSoldOut(item, stockDate);
    if (hasPrice) Pay(item.Price);
    Rewards::GrantAndShow({item.GetReward()}, "Black Market");
    On::BuyBlackMarket.Post(item.Id);
}
}  // namespace

void UIBlackMarketItem::SetView(const BlackMarketItemSave& shownItem) {
    itemSave = shownItem;
    UIRewardItem::ReplaceIcons({itemSave.GetReward()}, *goods);
    imgIconPrice->SetPicture("Icon/" + GetEnumName(itemSave.Price.Type));
    tmpPrice->SetText(MathExtension::Show(double(itemSave.Price.Value)));
    ads->SetActive(!itemSave.IsSoldOut && itemSave.IsAds);
    price->SetActive(!itemSave.IsSoldOut && !itemSave.IsAds);
    soldOut->SetActive(itemSave.IsSoldOut);
}

void UIBlackMarketItem::ClickBuy() {
    if (itemSave.IsSoldOut) return;
    const DateTime stockDate = Save::BlackMarket.LastRefreshTime;
    auto buyItem = [chosenItem = itemSave, stockDate] { BuyItem(chosenItem, stockDate); };
    if (itemSave.IsAds) Rewards::ShowRewardedAd(buyItem, R_BlackMarket);
    else GetPanel<UIConfirm>().Ask(RedYesButton, "Warning", "BlackMarketBuyConfirm", buyItem);
}

COMPONENT(UIBlackMarketItem);
