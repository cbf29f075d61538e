// The rewards for a player who has been away.
#include "engine/device/Language.h"
#include "panels/UIView.h"
#include "panels/ads/ButtonFreeTicketStatus.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Tuning.h"
#include "save/store/OfflineReward.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
void Claim(int factor) {
    auto* step = OfflineReward::FindClaimableTier();
    if (!step) return;
    std::vector<LootData> rewards;
    for (LootData reward : OfflineReward::GetRewards(*step)) {
        bool isAmount = reward.AsCurrency() || reward.AsFragment();
        reward.Pow(factor);
        rewards.insert(rewards.end(), isAmount ? 1 : factor, reward);
    }
    OfflineReward::RestartAbsenceTimer();
    Rewards::GrantAndShow(rewards, "Offline Reward");
}

class UIOfflineReward : public UIBackableView {
public:
    Object* lootContent = nullptr;
    Text* txtDes = nullptr;
    ButtonFreeTicketStatus* txtClaimAds = nullptr;
    FIELDS_AFTER(UIBackableView, lootContent, txtDes, txtClaimAds)
    ACTIONS(OnClickClaim, OnClickClaimX3)

    void Show() override {
        auto* step = OfflineReward::FindClaimableTier();
        if (!step) return;
        auto& lastStep = Base::OfflineReward[Base::OfflineReward.size() - 1];
        txtDes->SetTerm("Time Offline", {Value(int(step->Time)), MakeValue(lastStep.Time)});
        txtClaimAds->SetDefaultText(Tr("Claim X{0}", Tuning().XRewardOffline));
        UIRewardItem::ReplaceIcons(OfflineReward::GetRewards(*step), *lootContent);
        UIBackableView::Show();
        UIRewardItem::AnimateIcons(*lootContent);
    }
    void OnClickClaim() {
        Hide();
        Claim(1);
    }
    void OnClickClaimX3() {
        Rewards::ShowRewardedAd(
            [panel = Ref<UIOfflineReward>(*this)] {
                if (panel) panel->Hide();
                Claim(Tuning().XRewardOffline);
            },
            "R_Offline");
    }
    // The back key also claims the reward.
    bool AndroidBackClick() override {
        OnClickClaim();
        return AndroidBackButtonDestroy();
    }
};
COMPONENT(UIOfflineReward, UIBackableView)

// A menu button that is visible only while an offline reward is available.
class UIButtonOffline : public UIBaseButtonMainMenu {
    bool IsEnable() const override { return OfflineReward::FindClaimableTier(); }
};
COMPONENT(UIButtonOffline, UIBaseButtonMainMenu)
}  // namespace
