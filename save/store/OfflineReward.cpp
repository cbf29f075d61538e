#include "save/store/OfflineReward.h"

#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/player/User.h"

const OfflineRewardEntity* OfflineReward::Due() {
    auto away = float((Save::General.LastTimeOpenApp - Save::General.LastTimeOfflineReward).TotalHours());
    const OfflineRewardEntity* due = nullptr;
    for (auto& step : Base::OfflineReward)
        if (step.Time <= away) due = &step;
    return due;
}

std::vector<LootData> OfflineReward::Worth(const OfflineRewardEntity& step) {
    bool hasWon = !Save::User.CompletedZone.empty();
    int zone = Save::User.LastComplete();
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

void OfflineReward::Take() {
    Save::General.SetLastTimeOfflineReward();
    Save::General.Save();
}
