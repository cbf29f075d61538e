#include "save/store/OfflineReward.h"

#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/player/User.h"

const OfflineRewardEntity* OfflineReward::FindRewardTier(float absenceHours) {
    const OfflineRewardEntity* reached = nullptr;
    for (auto& step : Base::OfflineReward)
        if (step.Time <= absenceHours) reached = &step;
    return reached;
}

const OfflineRewardEntity* OfflineReward::FindClaimableTier() {
    return FindRewardTier(float((Save::General.LastTimeOpenApp - Save::General.LastTimeOfflineReward).TotalHours()));
}

std::vector<LootData> OfflineReward::GetRewards(const OfflineRewardEntity& tier) {
    return GetRewards(tier, Save::User.LastComplete(), !Save::User.CompletedZone.empty());
}

std::vector<LootData> OfflineReward::GetRewards(const OfflineRewardEntity& tier, int lastCompletedZone,
                                                bool hasCompletedZone) {
    int coins = int(Tuning().RatioRewardOfflineCoinBonus * float(lastCompletedZone + 1) + 1);
    int fragments = hasCompletedZone ? int(Tuning().RatioRewardOfflineFragmentBonus * float(lastCompletedZone) + 1) : 1;

    std::vector<LootData> rewards = tier.Reward;
    if (hasCompletedZone && lastCompletedZone >= tier.ZoneUnlock)
        rewards.insert(rewards.end(), tier.ZoneItem.begin(), tier.ZoneItem.end());
    for (LootData& reward : rewards) {
        auto* currency = reward.AsCurrency();
        if (currency && currency->Type == CurrencyType::Coin) reward.Pow(coins);
        if (reward.AsFragment()) reward.Pow(fragments);
    }
    return rewards;
}

void OfflineReward::RestartAbsenceTimer() {
    Save::General.SetLastTimeOfflineReward();
    Save::MarkRecordsChanged();
}
