// The rewards for a player who has been away: the panel that offers them, and the menu button that opens the panel. The
// longer the absence, the better the rewards. The player can multiply them by watching an ad.
#include "ui/daily/UIOfflineReward.h"

#include "engine/device/Language.h"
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

// The menu button. It is visible only while the player can claim a reward.
class UIButtonOffline : public UIBaseButtonMainMenu {
    bool IsEnable() const override { return OfflineReward::FindClaimableTier(); }
};
COMPONENT(UIButtonOffline, UIBaseButtonMainMenu);
}  // namespace

void UIOfflineReward::Show() {
    const OfflineRewardEntity* claimableTier = OfflineReward::FindClaimableTier();
    if (!claimableTier) return;
    const OfflineRewardEntity& highestTier = Base::OfflineReward[Base::OfflineReward.size() - 1];
    Description().SetTerm("Time Offline",
                          {Value(GetAbsenceHours(*claimableTier)), Value(GetAbsenceHours(highestTier))});
    AdButtonLabel().SetLabelForAd(Tr("Claim X{0}", Tuning().XRewardOffline));
    UIRewardItem::ReplaceIcons(OfflineReward::GetRewards(*claimableTier), *lootContent);
    UIBackableView::Show();
    UIRewardItem::AnimateIcons(*lootContent);
}

void UIOfflineReward::OnClickClaim() {
    Hide();
    ClaimRewards(/*factor=*/1);
}

// The player receives the rewards even if the menu has closed during the ad. ClaimRewards() does nothing if they were
// already claimed.
void UIOfflineReward::ClaimMultipliedRewardsForAd() {
    auto claimMultipliedRewards = [panel = Ref<UIOfflineReward>(*this)] {
        if (panel) panel->Hide();
        ClaimRewards(Tuning().XRewardOffline);
    };
    Rewards::ShowRewardedAd(claimMultipliedRewards, "R_Offline");
}

// The back key also claims the rewards.
bool UIOfflineReward::AndroidBackClick() {
    const bool isHandled = UIBackableView::AndroidBackClick();  // closes the panel
    ClaimRewards(/*factor=*/1);
    return isHandled;
}

COMPONENT(UIOfflineReward, UIBackableView);
