#include "ui/daily/AccumulatedRewards.h"

#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/store/IdleReward.h"

void AccumulatedRewards::Show(Object& content) {
    const int accumulatedMinutes = Save::IdleReward.GetAccumulatedMinutes();
    if (shownMinutes == accumulatedMinutes) return;
    const bool isFirstDisplay = !shownMinutes;
    shownMinutes = accumulatedMinutes;
    UIRewardItem::ReplaceIcons(Save::IdleReward.GetAccumulatedReward(), content);
    if (isFirstDisplay) UIRewardItem::AnimateIcons(content);
}

void ClaimAccumulatedRewards(bool shouldDouble) {
    std::vector<LootData> rewards = Save::IdleReward.ClaimReward();
    if (rewards.empty()) return;
    const bool isDoubled = shouldDouble && Save::QuickClaimDouble.UseDailyClaim(PaymentMethod::Ads);
    if (isDoubled)
        for (LootData& reward : rewards) reward = MultiplyAmount(reward, 2);
    Rewards::GrantAndShow(rewards, "Idle Reward");
}
