#include "battle/campaign/RunRewards.h"

#include "framework/Constant.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RunLoot.h"
#include "save/Tuning.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/store/PiggyBank.h"
#include "services/analytics/FirebaseManager.h"

RunResult RunRewards::GrantWinRewards(const ZoneData& run) {
    RunResult result{run, Utils::GetRunRewards(run, run.Level + 1)};
    GrantRewards(result.Rewards, 1);
    if (!Constant::IsEventZone(run.Zone)) Save::PiggyBank.PlusDiamondWin();
    return result;
}

RunResult RunRewards::GrantLossRewards(const ZoneData& run) {
    RunResult result{run, {}};
    if (run.Level > 0) result.Rewards = Utils::GetRunRewards(run, run.Level);
    Utils::Loot(result.Rewards, "");
    MissionManager::ReportRunLost();
    Save::MarkRecordsChanged();
    if (!Constant::IsEventZone(run.Zone)) Save::PiggyBank.PlusDiamondLose();
    return result;
}

void RunRewards::GrantRewards(const std::vector<LootData>& rewards, int multiplier) {
    while (multiplier-- > 0) Utils::Loot(rewards, "");
    int halloweenSteps = Save::Halloween.TrackingHalloweenPassLevelUp(Tuning().PumpkinHaloweenPass);
    int christmasSteps = Save::Christmas.TrackingChristmasPassLevelUp(Tuning().Christmas_GiftBoxPass);
    FirebaseManager::OnHalloweenPassLevelUp(halloweenSteps);
    FirebaseManager::OnChristmasPassLevelUp(christmasSteps);
}
