#include "save/store/OfflineReward.h"

#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/player/User.h"

const OfflineRewardEntity* OfflineReward::FindStep(float hours) {
    const OfflineRewardEntity* due = nullptr;
    for (auto& step : Base::OfflineReward)
        if (step.Time <= hours) due = &step;
    return due;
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

    std::vector<LootData> worth = step.Reward;
    if (hasWon && zone >= step.ZoneUnlock) worth.insert(worth.end(), step.ZoneItem.begin(), step.ZoneItem.end());
    for (LootData& reward : worth) {
        auto* money = reward.Currency();
        if (money && money->Type == CurrencyType::Coin) reward.Pow(coins);
        if (reward.Fragment()) reward.Pow(fragments);
    }
    return worth;
}

void OfflineReward::MarkAsClaimed() {
    Save::General.SetLastTimeOfflineReward();
    Save::MarkChanged();
}
