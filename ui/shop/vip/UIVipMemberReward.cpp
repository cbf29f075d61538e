#include "panels/UIView.h"
#include "panels/rewards/RewardList.h"
#include "save/player/Vip.h"
#include "ui/shop/vip/VipRewards.h"

namespace {
// The pop-up with the daily reward of the subscription. The player receives the reward when the pop-up opens.
class UIVipMemberReward : public UIBackableView {
public:
    RewardList* lootContent = nullptr;
    Text* txtDays = nullptr;
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIBackableView, lootContent, txtDays, tap2ContinueBtn)

    // Does nothing if the player has already received the reward of this day.
    void Show() override {
        const std::vector<LootData> dailyRewards = VipRewards::ClaimDailyRewards();
        if (dailyRewards.empty()) return;
        txtDays->SetTerm("Vip/Left", {Save::VipMember.GetRemainingRewardCount()});
        tap2ContinueBtn->SetActive(false);
        UIBackableView::Show();
        Run(RevealRewards(dailyRewards));
    }

    void Hide() override {
        lootContent->FlyCurrenciesToCounters();
        lootContent->ClearIcons();
        UIBackableView::Hide();
    }

private:
    Routine RevealRewards(std::vector<LootData> dailyRewards) {
        co_await lootContent->ShowRewards(dailyRewards);
        tap2ContinueBtn->SetActive(true);
    }
};
COMPONENT(UIVipMemberReward, UIBackableView);
}  // namespace
