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
    if (!Save::BlackMarket.MarkAsSold(chosen, day)) return;
    if (!chosen.IsAds) Pay(chosen.Price);
    Rewards::Grant({chosen.Reward()}, "Black Market");
    On::BuyBlackMarket.Post(chosen.Id);
}
}  // namespace

void UIBlackMarketItem::SetView(const BlackMarketItemSave& entry) {
    itemSave = entry;
    UIRewardItem::ShowAll({entry.Reward()}, *goods);
    imgIconPrice->SetPicture("Icon/" + NameOf(entry.Price.Type));
    tmpPrice->SetText(MathExtension::Show(double(entry.Price.Value)));
    ads->SetActive(!entry.IsSoldOut && entry.IsAds);
    price->SetActive(!entry.IsSoldOut && !entry.IsAds);
    soldOut->SetActive(entry.IsSoldOut);
}

void UIBlackMarketItem::ClickBuy() {
    if (itemSave.IsSoldOut) return;
    auto buy = [chosen = itemSave, day = Save::BlackMarket.LastRefreshTime] { BuyItem(chosen, day); };
    if (itemSave.IsAds) Rewards::ShowRewardedAd(buy, R_BlackMarket);
    else GetPanel<UIConfirm>().OnShow(ConfirmType::YesNo, "Warning", "BlackMarketBuyConfirm", true, buy, {});
}

COMPONENT(UIBlackMarketItem)
