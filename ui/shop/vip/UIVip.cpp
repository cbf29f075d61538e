// The subscription: the panel that sells it, and the pop-up that brings each day's share.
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
const OfferEntity& Row() { return Base::Offer[OfferType::MemberVIP]; }

// The first reward comes with the purchase alone, the other currencies every day.
bool IsDaily(const LootData& reward) { return reward != Row().Reward.front() && reward.Currency(); }

class UIVipRewardItem : public Component {
public:
    Object *icon = nullptr, *dailyTag = nullptr;
    FIELDS(icon, dailyTag)

    void Set(const LootData& reward) {
        UIRewardItem::ShowAll({reward}, *icon);
        dailyTag->SetActive(IsDaily(reward));
    }
};
COMPONENT(UIVipRewardItem)

class UIVip : public UIBackableView {
public:
    Object *rewardLayout = nullptr, *exp = nullptr, *activeTag = nullptr;
    const Template* itemPrb = nullptr;
    Text *txtPrice = nullptr, *txtDays = nullptr;
    FIELDS_AFTER(UIBackableView, rewardLayout, exp, activeTag, itemPrb, txtPrice, txtDays)
    ACTIONS(BuyClick)

    void Show() override {
        exp->SetActive(!SpecialAbilityZB::AreEnabled());  // who has those earns no experience
        txtPrice->SetText(PurchaseService::GetPrice(Row().Product));
        FillRows(*rewardLayout, *itemPrb, VipMemberSave::GetPurchaseReward(),
                 [](UIVipRewardItem& item, const LootData& reward) { item.Set(reward); });
        activeTag->SetActive(Save::VipMember.IsActive());
        if (Save::VipMember.IsActive()) txtDays->SetTerm("Vip/More", {Save::VipMember.GetRemainingRewardCount()});
        else txtDays->SetTerm("Vip/Lasts");
        UIBackableView::Show();
    }

    void BuyClick() { Checkout::StartPurchase(Row().Product); }

private:
    void OnWake() override { Listen(On::PurchaseRewarded, &UIVip::OnPurchaseRewarded); }

    void OnPurchaseRewarded(const std::string& product) {
        if (IsActive() && product == Row().Product) Hide();
    }
};
COMPONENT(UIVip, UIBackableView)

// Gives the day's share as it opens.
class UIVipMemberReward : public UIBackableView {
public:
    RewardList* lootContent = nullptr;
    Text* txtDays = nullptr;
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIBackableView, lootContent, txtDays, tap2ContinueBtn)

    void Show() override {
        if (!Save::VipMember.HasReward()) return;
        std::vector<LootData> share;
        std::ranges::copy_if(Row().Reward, std::back_inserter(share), IsDaily);
        Utils::Loot(share, "Daily VipMember");
        Save::VipMember.ClaimSuccess();
        txtDays->SetTerm("Vip/Left", {Save::VipMember.GetRemainingRewardCount()});
        tap2ContinueBtn->SetActive(false);
        UIBackableView::Show();
        Run(Reveal(share));
    }

    void Hide() override {
        lootContent->Clear();
        UIBackableView::Hide();
    }

private:
    Routine Reveal(std::vector<LootData> share) {
        co_await lootContent->Show(share);
        tap2ContinueBtn->SetActive(true);
    }
};
COMPONENT(UIVipMemberReward, UIBackableView)
}  // namespace
