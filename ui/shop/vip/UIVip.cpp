// The panel that sells the subscription, and the pop-up with the daily reward.
#include "battle/items/SpecialAbilityZB.h"
#include "content/store/Offer.h"
#include "engine/screen/FillRows.h"
#include "framework/Events.h"
#include "panels/UIView.h"
#include "panels/rewards/RewardList.h"
#include "save/Loot.h"
#include "save/player/Vip.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"

namespace {
const OfferEntity& GetOffer() { return Base::Offer[OfferType::MemberVIP]; }

// Whether a reward of the offer is granted every day. The first reward is granted only with the purchase. Rewards that
// are no currency, such as the bonus for experience, last as long as the subscription.
bool IsDaily(const LootData& reward) {
    const bool isGrantedWithPurchase = reward == GetOffer().Reward.front();
    return !isGrantedWithPurchase && reward.AsCurrency();
}

std::vector<LootData> GetDailyRewards() {
    std::vector<LootData> dailyRewards;
    std::ranges::copy_if(GetOffer().Reward, std::back_inserter(dailyRewards), IsDaily);
    return dailyRewards;
}

// A reward in the panel that sells the subscription.
class UIVipRewardItem : public Component {
public:
    Object *icon = nullptr, *dailyTag = nullptr;
    FIELDS(icon, dailyTag)

    void Set(const LootData& reward) {
        UIRewardItem::ReplaceIcons({reward}, *icon);
        dailyTag->SetActive(IsDaily(reward));
    }
};
COMPONENT(UIVipRewardItem);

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
        if (isMember) txtDays->SetTerm("Vip/More", {Save::VipMember.GetRemainingRewardCount()});
        else txtDays->SetTerm("Vip/Lasts");
    }

    void OnPurchaseRewarded(const std::string& productId) {
        if (IsActive() && productId == GetOffer().Product) Hide();
    }
};
COMPONENT(UIVip, UIBackableView);

// The pop-up with the daily reward of the subscription. The player receives the reward when the pop-up opens.
class UIVipMemberReward : public UIBackableView {
public:
    RewardList* lootContent = nullptr;
    Text* txtDays = nullptr;
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIBackableView, lootContent, txtDays, tap2ContinueBtn)

    void Hide() override {
        lootContent->FlyCurrenciesAndClearIcons();
        UIBackableView::Hide();
    }

    // Claims the daily reward and shows it. Does nothing if the player has already claimed it.
    void Show() override {
        if (!Save::VipMember.HasReward()) return;
        const std::vector<LootData> dailyRewards = GetDailyRewards();
        Utils::Loot(dailyRewards, "Daily VipMember");
        Save::VipMember.ClaimSuccess();

        txtDays->SetTerm("Vip/Left", {Save::VipMember.GetRemainingRewardCount()});
        tap2ContinueBtn->SetActive(false);
        UIBackableView::Show();
        Run(RevealRewards(dailyRewards));
    }

private:
    Routine RevealRewards(std::vector<LootData> dailyRewards) {
        co_await lootContent->ShowRewards(dailyRewards);
        tap2ContinueBtn->SetActive(true);
    }
};
COMPONENT(UIVipMemberReward, UIBackableView);
}  // namespace
