// The panel that sells the subscription. A purchase grants a reward at once, and another one on each of the next days.
#include "battle/items/SpecialAbilityZB.h"
#include "content/store/Offer.h"
#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "panels/UIView.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/player/Vip.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"
#include "ui/shop/vip/VipRewards.h"

namespace {
// The price, the purchase and the check of the product id all read this one row, so they refer to
// the same product.
const OfferEntity& GetOffer() { return Base::Offer[OfferType::MemberVIP]; }

// A reward in the panel that sells the subscription.
class UIVipRewardItem : public Component {
public:
    Object *icon = nullptr, *dailyTag = nullptr;
    FIELDS(icon, dailyTag)

    void Set(const LootData& reward) {
        UIRewardItem::ReplaceIcons({reward}, *icon);
        // The tag uses the same test that selects the rewards in VipRewards::ClaimDailyRewards(),
        // so the panel marks what is granted daily.
        dailyTag->SetActive(VipRewards::IsDaily(reward));
    }
};
COMPONENT(UIVipRewardItem);

// Show() refreshes the price, the rewards and the duration at each opening, before the base class
// shows the panel. The panel closes itself when its product has been bought.
class UIVip : public UIBackableView {
public:
    Object *rewardLayout = nullptr, *exp = nullptr, *activeTag = nullptr;
    const Template* itemPrb = nullptr;
    Text *txtPrice = nullptr, *txtDays = nullptr;
    FIELDS_AFTER(UIBackableView, rewardLayout, exp, activeTag, itemPrb, txtPrice, txtDays)
    ACTIONS(BuyClick)

    void BuyClick() { Checkout::StartPurchase(GetOffer().Product); }

    void Show() override {
        const bool canGainExperience = !SpecialAbilityZB::AreSpecialItemsEnabled();
        exp->SetActive(canGainExperience);
        txtPrice->SetText(PurchaseService::FormatPrice(GetOffer().Product));
        // The lambda fills one row from one reward of the purchase.
        FillRows(*rewardLayout, *itemPrb, VipMemberSave::GetPurchaseReward(),
                 [](UIVipRewardItem& item, const LootData& reward) { item.Set(reward); });
        ShowDuration();
        UIBackableView::Show();
    }

private:
    void OnWake() override { Listen(On::PurchaseRewarded, &UIVip::OnPurchaseRewarded); }

    void ShowDuration() {
        const bool isMember = Save::VipMember.IsActive();
        activeTag->SetActive(isMember);
        // Members see the number of rewards that remain, which is inserted into the text. Others
        // see a text without a number.
        if (isMember) txtDays->SetTerm("Vip/More", {Save::VipMember.GetRemainingRewardCount()});
        else txtDays->SetTerm("Vip/Lasts");
    }

    void OnPurchaseRewarded(const std::string& productId) {
        // The event passes the id of the product, so a purchase of something else leaves the panel
        // open.
        if (IsActive() && productId == GetOffer().Product) Hide();
    }
};
COMPONENT(UIVip, UIBackableView);
}  // namespace
