// Estimates what a typical player earns in each run and on each day. OneTimeIncome.cpp adds all other rewards.
#include "app/balance/Income.h"

#include <numeric>

#include "app/balance/ZoneEnemyStats.h"
#include "content/battle/Drop.h"
#include "content/quests/Quest.h"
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
constexpr float HoursAwayPerDay = 8;     // for which the player receives the offline reward
constexpr double FreeChestsPerDay = 1;   // silver chests, and as many royal chests, that the player opens for free
// The battle pass counts kills. A typical player completes it in 30 days.
constexpr double RunsPerBattlePass = 30 * Income::RunsPerDay;

double GetExpectedAmount(double killCount, double dropChance, int min, int max) {
    return killCount * dropChance * (min + max) / 2;
}

void AddDrops(PlayerResources& resources, const DropGGEEntity& drops, double allKillCount) {
    const double killCount = allKillCount * CollectedShare;
    resources.Coins += GetExpectedAmount(killCount, drops.CoinDropChance, drops.CoinMin, drops.CoinMax);
    resources.Diamonds += GetExpectedAmount(killCount, drops.DiamondDropChance, drops.DiamondMin, drops.DiamondMax);
    resources.Runes += GetExpectedAmount(killCount, drops.RuneDropChance, drops.RuneMin, drops.RuneMax);
    resources.AddEquipment(drops.EquipmentRarityChance, killCount * drops.EquipmentDropChance);
}

// Returns the average number of spins each time that the lucky wheel appears.
double GetAverageSpinCount() {
    const std::vector<int>& spinCounts = Constant::spinWheelCount;
    const std::vector<float>& probabilities = Constant::spinWheelCountRarity;
    return std::inner_product(spinCounts.begin(), spinCounts.end(), probabilities.begin(), 0.);
}

void AddWheelPrizes(PlayerResources& resources, double wheelCount) {
    double totalWeight = 0;
    for (const LuckyWheelEntity& prize : Base::LuckyWheel) totalWeight += prize.Rarity;
    const double spinCount = wheelCount * GetAverageSpinCount();
    for (const LuckyWheelEntity& prize : Base::LuckyWheel)
        resources.AddReward(prize.Reward, spinCount * prize.Rarity / totalWeight);
}

// Adds the loot that the plane drops in the bonus stage, which follows the last boss.
void AddBonusStageLoot(PlayerResources& resources, double stageCount) {
    constexpr size_t coinIndex = 0, diamondIndex = 2;  // the other weights are for health and a magnet
    const GameConfig& tuning = Tuning();
    const auto& weights = tuning.RarityDropBonusStage;
    const double totalWeight = std::accumulate(weights.begin(), weights.end(), 0.);
    const double dropsPerWeight = stageCount * CollectedShare * tuning.NumberDropBonusStage / totalWeight;
    resources.Coins += dropsPerWeight * weights[coinIndex] * double(tuning.CoinBonusStage);
    resources.Diamonds += dropsPerWeight * weights[diamondIndex] * double(tuning.DiamondBonusStage);
}

void AddIdleRewards(PlayerResources& resources, int zone, double dayCount) {
    const IdleRewardEntity& idleReward = Base::IdleReward[zone];
    const std::vector<LootData> fullRewards = idleReward.GetAccumulatedRewards(float(idleReward.MaxTime));
    resources.AddRewards(fullRewards, dayCount * IdleRewardsPerDay);
}

void AddOfflineRewards(PlayerResources& resources, int zone, double dayCount) {
    const OfflineRewardEntity* offlineReward = OfflineReward::FindRewardTier(HoursAwayPerDay);
    if (!offlineReward) return;
    resources.AddRewards(OfflineReward::GetRewards(*offlineReward, zone), dayCount);
}

void AddDailyGifts(PlayerResources& resources, double dayCount) {
    for (const DailyGiftEntity& gift : Base::DailyGift) {
        const double giftCount = dayCount * gift.Limit;
        resources.AddRewards(gift.Rewards, giftCount);
        resources.ActionsDone[AchievementType::WatchAds] += giftCount;
    }
}

void AddBattlePassRewards(PlayerResources& resources, double runCount) {
    const double completedPasses = runCount / RunsPerBattlePass;
    for (const CountedStepEntity& step : Base::BattlePass) resources.AddRewards(step.Free, completedPasses);
}
}  // namespace

void Income::AddRunIncome(PlayerResources& resources, const ZoneEntity& zone, double expectedRunCount) {
    for (const LevelEntity& level : zone.Level) resources.AddRewards(level.Reward, expectedRunCount);
    const double killCount = expectedRunCount * ZoneEnemyStats(zone).Kills;
    AddDrops(resources, Base::GetZoneDrops(zone.Id), killCount);
    const int breaksBetweenLevels = zone.Level.size() - 1;  // in each of them, the player can spin the lucky wheel
    AddWheelPrizes(resources, expectedRunCount * breaksBetweenLevels);
    AddBonusStageLoot(resources, expectedRunCount);
    resources.ActionsDone[AchievementType::Win] += expectedRunCount;
    AddBattlePassRewards(resources, expectedRunCount);
}

void Income::AddDailyIncome(PlayerResources& resources, int zone, double dayCount) {
    AddIdleRewards(resources, zone, dayCount);
    AddOfflineRewards(resources, zone, dayCount);
    for (const DailyEntity& day : Base::Daily) resources.AddRewards(day.Rewards, dayCount / Base::Daily.size());
    for (const QuestDailyEntity& quest : Base::QuestDaily) resources.AddRewards(quest.Rewards, dayCount);
    AddDailyGifts(resources, dayCount);
    resources.AddChestContents(ChestType::Silver, dayCount * FreeChestsPerDay);
    resources.AddChestContents(ChestType::Royal, dayCount * FreeChestsPerDay);
    resources.ActionsDone[AchievementType::Login] += dayCount;
}
