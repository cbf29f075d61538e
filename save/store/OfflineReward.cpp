#include "save/store/OfflineReward.h"

#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
// Return the factor by which the amount of coins or fragments is multiplied, rounded down. The factor increases with
// each completed zone. The first zone has ID 0 and already increases the coins, but not the fragments.
int GetCoinFactor(int zoneId) {
    const float bonusPerZone = Tuning().RatioRewardOfflineCoinBonus;
    const int zoneCount = zoneId + 1;
    return int(bonusPerZone * float(zoneCount) + 1);
}
int GetFragmentFactor(int zoneId) {
    const float bonusPerZone = Tuning().RatioRewardOfflineFragmentBonus;
    return int(bonusPerZone * float(zoneId) + 1);
}

void MultiplyAmount(LootData& reward, int coinFactor, int fragmentFactor) {
    const bool isCoins = reward.AsCurrency() && reward.AsCurrency()->Type == CurrencyType::Coin;
    if (isCoins) reward.Pow(coinFactor);
    if (reward.AsFragment()) reward.Pow(fragmentFactor);
}
}  // namespace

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
    return GetRewards(tier, hasCompletedZone ? std::optional(Save::User.LastComplete()) : std::nullopt);
}

std::vector<LootData> OfflineReward::GetRewards(const OfflineRewardEntity& tier, std::optional<int> lastCompletedZone) {
    const int coinFactor = GetCoinFactor(lastCompletedZone.value_or(0));
    const int fragmentFactor = GetFragmentFactor(lastCompletedZone.value_or(0));
    std::vector<LootData> rewards = tier.Reward;
    const bool includesZoneItems = lastCompletedZone && *lastCompletedZone >= tier.ZoneUnlock;
    if (includesZoneItems) rewards.insert(rewards.end(), tier.ZoneItem.begin(), tier.ZoneItem.end());
    for (LootData& reward : rewards) MultiplyAmount(reward, coinFactor, fragmentFactor);
    return rewards;
}

void OfflineReward::RestartAbsenceTimer() {
    Save::General.SetLastTimeOfflineReward();
    Save::MarkRecordsChanged();
}
