#include "app/balance/Income.h"

#include <numeric>

#include "app/balance/ZoneEnemyStats.h"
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

void AddDrops(PlayerResources& purse, const DropGGEEntity& drop, double kills) {
    purse.Coins += kills * drop.CoinDropChance * (drop.CoinMin + drop.CoinMax) / 2;
    purse.Diamonds += kills * drop.DiamondDropChance * (drop.DiamondMin + drop.DiamondMax) / 2;
    purse.Runes += kills * drop.RuneDropChance * (drop.RuneMin + drop.RuneMax) / 2;
    purse.AddEquipment(drop.EquipmentRarityChance, kills * drop.EquipmentDropChance);
}

void AddWheelPrizes(PlayerResources& purse, double spins) {
    using Constant::spinWheelCount, Constant::spinWheelCountRarity;
    double prizes = std::inner_product(spinWheelCount.begin(), spinWheelCount.end(), spinWheelCountRarity.begin(), 0.);
    double weights = 0;
    for (auto& prize : Base::LuckyWheel) weights += prize.Rarity;
    for (auto& prize : Base::LuckyWheel) purse.AddReward(prize.Reward, spins * prizes * prize.Rarity / weights);
}

// Adds the loot that the plane drops in the bonus stage, which follows the last boss.
void AddBonusStageLoot(PlayerResources& purse, double stages) {
    constexpr size_t coinIndex = 0, diamondIndex = 2;  // indices of the coin and diamond weights
    const GameConfig& tuning = Tuning();
    auto& weights = tuning.RarityDropBonusStage;
    double dropsPerWeight = stages * tuning.NumberDropBonusStage / std::accumulate(weights.begin(), weights.end(), 0.);
    purse.Coins += dropsPerWeight * weights[coinIndex] * double(tuning.CoinBonusStage);
    purse.Diamonds += dropsPerWeight * weights[diamondIndex] * double(tuning.DiamondBonusStage);
}
}  // namespace

void Income::AddRunRewards(PlayerResources& resources, const ZoneEntity& zone, double runCount) {
    for (auto& level : zone.Level) resources.AddRewards(level.Reward, runCount);
    AddDrops(resources, Base::GetZoneDrops(zone.Id), runCount * ZoneEnemyStats(zone).Kills * CollectedShare);
    AddWheelPrizes(resources, runCount * (zone.Level.size() - 1));
    AddBonusStageLoot(resources, runCount * CollectedShare);
    resources.ActionsDone[AchievementType::Win] += runCount;
    for (auto& step : Base::BattlePass) resources.AddRewards(step.Free, runCount / RunsPerDay / DaysPerPass);
}

void Income::AddDailyIncome(PlayerResources& resources, int zone, double dayCount) {
    auto& idleReward = Base::IdleReward[zone];
    resources.AddRewards(idleReward.GetAccumulatedRewards(float(idleReward.MaxTime)), dayCount * IdleRewardsPerDay);
    if (auto* offlineReward = OfflineReward::FindRewardTier(HoursAway))
        resources.AddRewards(OfflineReward::GetRewards(*offlineReward, zone, true), dayCount);
    for (auto& day : Base::Daily) resources.AddRewards(day.Rewards, dayCount / Base::Daily.size());
    for (auto& quest : Base::QuestDaily) resources.AddRewards(quest.Rewards, dayCount);
    for (auto& gift : Base::DailyGift) {
        resources.AddRewards(gift.Rewards, dayCount * gift.Limit);
        resources.ActionsDone[AchievementType::WatchAds] += dayCount * gift.Limit;
    }
    resources.AddChestContents(ChestType::Silver, dayCount);
    resources.AddChestContents(ChestType::Royal, dayCount);
    resources.ActionsDone[AchievementType::Login] += dayCount;
}

void Income::AddFirstWinRewards(PlayerResources& resources, int zone) {
    int requiredZones = 1;  // number of zones that the player must have won to reach this quest
    for (auto& quest : Base::Quest) {
        if (quest.Type == QuestType::PassChapter) requiredZones = quest.Target;
        if (requiredZones == zone + 1 && quest.Active) resources.AddRewards(quest.Rewards);
    }
}

void Income::AddBeginnerRewards(PlayerResources& resources, double fromDay, double toDay) {
    double share = (std::min(toDay, RookieDays) - std::min(fromDay, RookieDays)) / RookieDays;
    for (auto& chest : Base::RookieReward) resources.AddRewards(chest.Rewards, share);
    for (auto& mission : Base::RookieMission)
        for (auto& reward : mission.Reward)
            if (reward) resources.AddReward(*reward, share);
}

void Income::AddAchievementRewards(PlayerResources& resources, ActionCounts& previousCounts) {
    ActionCounts previousActions = std::exchange(previousCounts, resources.ActionsDone);
    for (auto& row : Base::Achievement)
        for (size_t tier = 0; tier < row.Target.size(); tier++)
            if (previousActions[row.Type] < row.Target[tier] && row.Target[tier] <= previousCounts[row.Type])
                resources.AddReward(row.Rewards[std::min(tier, row.Rewards.size() - 1)]);
}
