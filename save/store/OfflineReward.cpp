#include "save/store/OfflineReward.h"

#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/player/User.h"

const OfflineRewardEntity* OfflineReward::FindRewardTier(float absenceHours) {
    const OfflineRewardEntity* highestTier = nullptr;
    for (const OfflineRewardEntity& tier : Base::OfflineReward)
        if (tier.Time <= absenceHours) highestTier = &tier;
    return highestTier;
}

const OfflineRewardEntity* OfflineReward::FindClaimableTier() {
    const TimeSpan absence = Save::General.LastTimeOpenApp - Save::General.LastTimeOfflineReward;
    return FindRewardTier(float(absence.TotalHours()));
}

std::vector<LootData> OfflineReward::GetRewards(const OfflineRewardEntity& tier) {
    const bool hasCompletedZone = !Save::User.CompletedZone.empty();
    return GetRewards(tier, Save::User.LastComplete(), hasCompletedZone);
}

std::vector<LootData> OfflineReward::GetRewards(const OfflineRewardEntity& tier, int lastCompletedZone,
                                                bool hasCompletedZone) {
    const int coinFactor = int(Tuning().RatioRewardOfflineCoinBonus * float(lastCompletedZone + 1) + 1);
    int fragmentFactor = 1;
    if (hasCompletedZone) fragmentFactor = int(Tuning().RatioRewardOfflineFragmentBonus * float(lastCompletedZone) + 1);

    std::vector<LootData> rewards = tier.Reward;
    const bool includesZoneItems = hasCompletedZone && lastCompletedZone >= tier.ZoneUnlock;
    if (includesZoneItems) rewards.insert(rewards.end(), tier.ZoneItem.begin(), tier.ZoneItem.end());
    for (LootData& reward : rewards) {
        const bool isCoins = reward.AsCurrency() && reward.AsCurrency()->Type == CurrencyType::Coin;
        if (isCoins) reward.Pow(coinFactor);
        if (reward.AsFragment()) reward.Pow(fragmentFactor);
    }
    return rewards;
}

void OfflineReward::RestartAbsenceTimer() {
    Save::General.SetLastTimeOfflineReward();
    Save::MarkRecordsChanged();
}
