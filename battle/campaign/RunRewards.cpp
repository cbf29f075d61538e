#include "battle/campaign/RunRewards.h"

#include "framework/Constant.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RunLoot.h"
#include "save/Tuning.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/player/User.h"
#include "save/store/PiggyBank.h"
#include "services/analytics/FirebaseManager.h"

void RunRewards::GrantLootWithoutStatistics(const std::vector<LootData>& loot) {
    const std::string noAnalyticsSource;
    Utils::Loot(loot, noAnalyticsSource);
}

RunResult RunRewards::GrantRewardsForWonRun(const ZoneData& run) {
    int completedLevelCount = run.Level + 1;
    RunResult result{.Run = run,
                     .Rewards = Utils::DrawRunRewards(run, completedLevelCount),
                     .IsFirstVictory = !Save::User.HasCompletedZone(run.Zone)};
    GrantRewards(result.Rewards);
    if (!Constant::IsEventZone(run.Zone)) Save::PiggyBank.PlusDiamondWin();
    return result;
}

RunResult RunRewards::GrantRewardsForLostRun(const ZoneData& run) {
    RunResult result{run, {}};
    if (run.Level > 0) result.Rewards = Utils::DrawRunRewards(run, run.Level);
    GrantLootWithoutStatistics(result.Rewards);
    MissionManager::ReportRunLost();
    Save::MarkRecordsChanged();
    if (!Constant::IsEventZone(run.Zone)) Save::PiggyBank.PlusDiamondLose();
    return result;
}

void RunRewards::GrantRewards(const std::vector<LootData>& rewards, int multiplier) {
    for (int i = 0; i < multiplier; i++) GrantLootWithoutStatistics(rewards);
    int halloweenSteps = Save::Halloween.TrackingHalloweenPassLevelUp(Tuning().PumpkinHaloweenPass);
    int christmasSteps = Save::Christmas.TrackingChristmasPassLevelUp(Tuning().Christmas_GiftBoxPass);
    FirebaseManager::OnHalloweenPassLevelUp(halloweenSteps);
    FirebaseManager::OnChristmasPassLevelUp(christmasSteps);
}
