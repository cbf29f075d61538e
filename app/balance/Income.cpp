#include "app/balance/Income.h"

#include <numeric>

#include "app/balance/ZoneCrowd.h"
#include "content/battle/Drop.h"
#include "content/quests/Quest.h"
#include "content/quests/Rookie.h"
#include "content/store/BattlePass.h"
#include "content/store/Daily.h"
#include "content/store/IdleReward.h"
#include "content/store/LuckyWheel.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "save/store/OfflineReward.h"

namespace {
constexpr double CollectedShare = 0.7;   // share of the dropped loot that the player collects
constexpr double IdleRewardsPerDay = 2;  // number of times per day that the player collects a full idle reward
constexpr double DaysPerPass = 30;       // days until the player completes a battle pass
// Hours per day for which the player receives the offline reward.
constexpr float HoursAway = 8;
constexpr double RookieDays = 9;  // number of days over which the rewards of a new player's missions are spread

void AddDrops(Purse& purse, const DropGGEEntity& drop, double kills) {
    purse.Coins += kills * drop.CoinDropChance * (drop.CoinMin + drop.CoinMax) / 2;
    purse.Diamonds += kills * drop.DiamondDropChance * (drop.DiamondMin + drop.DiamondMax) / 2;
    purse.Runes += kills * drop.RuneDropChance * (drop.RuneMin + drop.RuneMax) / 2;
    purse.AddEquipment(drop.EquipmentRarityChance, kills * drop.EquipmentDropChance);
}

void AddWheelPrizes(Purse& purse, double spins) {
    using Constant::spinWheelCount, Constant::spinWheelCountRarity;
    double prizes = std::inner_product(spinWheelCount.begin(), spinWheelCount.end(), spinWheelCountRarity.begin(), 0.);
    double weights = 0;
    for (auto& prize : Base::LuckyWheel) weights += prize.Rarity;
    for (auto& prize : Base::LuckyWheel) purse.Add(prize.Reward, spins * prizes * prize.Rarity / weights);
}

// Adds the loot that the plane drops in the bonus stage, which follows the last boss.
void AddBonusStageLoot(Purse& purse, double stages) {
    constexpr size_t coinIndex = 0, diamondIndex = 2;  // indices of the coin and diamond weights
    const GameConfig& tuning = Tuning();
    auto& weights = tuning.RarityDropBonusStage;
    double dropsPerWeight = stages * tuning.NumberDropBonusStage / std::accumulate(weights.begin(), weights.end(), 0.);
    purse.Coins += dropsPerWeight * weights[coinIndex] * double(tuning.CoinBonusStage);
    purse.Diamonds += dropsPerWeight * weights[diamondIndex] * double(tuning.DiamondBonusStage);
}
}  // namespace

void Income::AddRuns(Purse& purse, const ZoneEntity& zone, double runs) {
    for (auto& level : zone.Level) purse.Add(level.Reward, runs);
    AddDrops(purse, Base::GetZoneDrops(zone.Id), runs * ZoneCrowd(zone).Kills * CollectedShare);
    AddWheelPrizes(purse, runs * (zone.Level.size() - 1));
    AddBonusStageLoot(purse, runs * CollectedShare);
    purse.ActionsDone[AchievementType::Win] += runs;
    for (auto& step : Base::BattlePass) purse.Add(step.Free, runs / RunsPerDay / DaysPerPass);
}

void Income::AddDays(Purse& purse, int zone, double days) {
    auto& idleReward = Base::IdleReward[zone];
    purse.Add(idleReward.GetRewardAfter(float(idleReward.MaxTime)), days * IdleRewardsPerDay);
    if (auto* offlineReward = OfflineReward::FindStep(HoursAway))
        purse.Add(OfflineReward::GetRewards(*offlineReward, zone, true), days);
    for (auto& day : Base::Daily) purse.Add(day.Rewards, days / Base::Daily.size());
    for (auto& quest : Base::QuestDaily) purse.Add(quest.Rewards, days);
    for (auto& gift : Base::DailyGift) {
        purse.Add(gift.Rewards, days * gift.Limit);
        purse.ActionsDone[AchievementType::WatchAds] += days * gift.Limit;
    }
    purse.OpenChests(ChestType::Silver, days);
    purse.OpenChests(ChestType::Royal, days);
    purse.ActionsDone[AchievementType::Login] += days;
}

void Income::AddFirstWin(Purse& purse, int zone) {
    int requiredZones = 1;  // number of zones that the player must have won to reach this quest
    for (auto& quest : Base::Quest) {
        if (quest.Type == QuestType::PassChapter) requiredZones = quest.Target;
        if (requiredZones == zone + 1 && quest.Active) purse.Add(quest.Rewards);
    }
}

void Income::AddFirstDays(Purse& purse, double fromDay, double toDay) {
    double share = (std::min(toDay, RookieDays) - std::min(fromDay, RookieDays)) / RookieDays;
    for (auto& chest : Base::RookieReward) purse.Add(chest.Rewards, share);
    for (auto& mission : Base::RookieMission)
        for (auto& reward : mission.Reward)
            if (reward) purse.Add(*reward, share);
}

void Income::AddAchievements(Purse& purse, ActionCounts& claimedActions) {
    ActionCounts previousActions = std::exchange(claimedActions, purse.ActionsDone);
    for (auto& row : Base::Achievement)
        for (size_t tier = 0; tier < row.Target.size(); tier++)
            if (previousActions[row.Type] < row.Target[tier] && row.Target[tier] <= claimedActions[row.Type])
                purse.Add(row.Rewards[std::min(tier, row.Rewards.size() - 1)]);
}
