#include "save/store/OfflineReward.h"

#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/player/User.h"

const OfflineRewardEntity* OfflineReward::FindStep(float hours) {
    const OfflineRewardEntity* reached = nullptr;
    for (auto& step : Base::OfflineReward)
        if (step.Time <= hours) reached = &step;
    return reached;
}

const OfflineRewardEntity* OfflineReward::FindDueStep() {
    return FindStep(float((Save::General.LastTimeOpenApp - Save::General.LastTimeOfflineReward).TotalHours()));
}

std::vector<LootData> OfflineReward::GetRewards(const OfflineRewardEntity& step) {
    return GetRewards(step, Save::User.LastComplete(), !Save::User.CompletedZone.empty());
}

std::vector<LootData> OfflineReward::GetRewards(const OfflineRewardEntity& step, int zone, bool hasWon) {
    int coins = int(Tuning().RatioRewardOfflineCoinBonus * float(zone + 1) + 1);
    int fragments = hasWon ? int(Tuning().RatioRewardOfflineFragmentBonus * float(zone) + 1) : 1;

    std::vector<LootData> rewards = step.Reward;
    if (hasWon && zone >= step.ZoneUnlock) rewards.insert(rewards.end(), step.ZoneItem.begin(), step.ZoneItem.end());
    for (LootData& reward : rewards) {
        auto* currency = reward.Currency();
        if (currency && currency->Type == CurrencyType::Coin) reward.Pow(coins);
        if (reward.Fragment()) reward.Pow(fragments);
    }
    return rewards;
}

void OfflineReward::MarkAsClaimed() {
    Save::General.SetLastTimeOfflineReward();
    Save::MarkChanged();
}
