#include "ui/shop/market/UIBlackMarketItem.h"

#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"

namespace {
// Sells the item that the player has chosen, even if the market has changed since then.
void BuyItem(const BlackMarketItemSave& chosen, DateTime day) {
    if (!chosen.IsAds && !CanPay(chosen.Price)) return;
    if (!Save::BlackMarket.MarkItemAsSold(chosen, day)) return;
    if (!chosen.IsAds) Pay(chosen.Price);
    Rewards::GrantAndShow({chosen.GetReward()}, "Black Market");
    On::BuyBlackMarket.Post(chosen.Id);
}
}  // namespace

void UIBlackMarketItem::SetView(const BlackMarketItemSave& item) {
    itemSave = item;
    UIRewardItem::ReplaceIcons({item.GetReward()}, *goods);
    imgIconPrice->SetPicture("Icon/" + GetEnumName(item.Price.Type));
    tmpPrice->SetText(MathExtension::Show(double(item.Price.Value)));
    ads->SetActive(!item.IsSoldOut && item.IsAds);
    price->SetActive(!item.IsSoldOut && !item.IsAds);
    soldOut->SetActive(item.IsSoldOut);
}

void UIBlackMarketItem::ClickBuy() {
    if (itemSave.IsSoldOut) return;
    auto buy = [chosen = itemSave, day = Save::BlackMarket.LastRefreshTime] { BuyItem(chosen, day); };
    if (itemSave.IsAds) Rewards::ShowRewardedAd(buy, R_BlackMarket);
    else GetPanel<UIConfirm>().OnShow(ConfirmType::YesNo, "Warning", "BlackMarketBuyConfirm", true, buy, {});
}

COMPONENT(UIBlackMarketItem)
