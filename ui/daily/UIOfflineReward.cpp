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
// Multiplies the amounts of currencies and fragments. Adds `factor` copies of each other reward, such as equipment.
std::vector<LootData> MultiplyRewards(const std::vector<LootData>& rewards, int factor) {
    std::vector<LootData> multipliedRewards;
    for (const LootData& reward : rewards) {
        const bool hasAmount = reward.AsCurrency() || reward.AsFragment();
        if (hasAmount) multipliedRewards.push_back(MultiplyAmount(reward, factor));
        else multipliedRewards.insert(multipliedRewards.end(), factor, reward);
    }
    return multipliedRewards;
}

// Returns the absence for which players receive this reward.
int GetAbsenceHours(const OfflineRewardEntity& tier) { return int(tier.Time); }

void ClaimRewards(int factor) {
    const OfflineRewardEntity* tier = OfflineReward::FindClaimableTier();
    if (!tier) return;
    const std::vector<LootData> rewards = MultiplyRewards(OfflineReward::GetRewards(*tier), factor);
    OfflineReward::RestartAbsenceTimer();
    Rewards::GrantAndShow(rewards, "Offline Reward");
}

class UIOfflineReward : public UIBackableView {
public:
    Object* lootContent = nullptr;
    Text* txtDes = nullptr;
    ButtonFreeTicketStatus* txtClaimAds = nullptr;  // label of the button that multiplies the rewards for an ad
    FIELDS_AFTER(UIBackableView, lootContent, txtDes, txtClaimAds)
    ACTIONS(OnClickClaim, OnClickClaimX3)

    void Show() override {
        const OfflineRewardEntity* claimableTier = OfflineReward::FindClaimableTier();
        if (!claimableTier) return;
        const OfflineRewardEntity& highestTier = Base::OfflineReward[Base::OfflineReward.size() - 1];
        txtDes->SetTerm("Time Offline", {Value(GetAbsenceHours(*claimableTier)), Value(GetAbsenceHours(highestTier))});
        txtClaimAds->SetLabelForAd(Tr("Claim X{0}", Tuning().XRewardOffline));
        UIRewardItem::ReplaceIcons(OfflineReward::GetRewards(*claimableTier), *lootContent);
        UIBackableView::Show();
        UIRewardItem::AnimateIcons(*lootContent);
    }
    void OnClickClaim() {
        Hide();
        ClaimRewards(/*factor=*/1);
    }
    void OnClickClaimX3() { ClaimMultipliedRewardsForAd(); }  // despite its name, the factor is configurable
    void ClaimMultipliedRewardsForAd() {
        auto claimMultipliedRewards = [panel = Ref<UIOfflineReward>(*this)] {
            if (panel) panel->Hide();
            ClaimRewards(Tuning().XRewardOffline);
        };
        Rewards::ShowRewardedAd(claimMultipliedRewards, "R_Offline");
    }
    // The back key also claims the reward.
    bool AndroidBackClick() override {
        OnClickClaim();
        return AndroidBackButtonDestroy();
    }
};
COMPONENT(UIOfflineReward, UIBackableView);

// A menu button that is visible only while an offline reward is available.
class UIButtonOffline : public UIBaseButtonMainMenu {
    bool IsEnable() const override { return OfflineReward::FindClaimableTier(); }
};
COMPONENT(UIButtonOffline, UIBaseButtonMainMenu);
}  // namespace
