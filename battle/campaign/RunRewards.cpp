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

RunResult RunRewards::GrantForWin(const ZoneData& run) {
    RunResult result{run, Utils::GetRunLoot(run, run.Level + 1)};
    Grant(result.Rewards, 1);
    if (!Constant::IsEventZone(run.Zone)) Save::PiggyBank.PlusDiamondWin();
    return result;
}

RunResult RunRewards::GrantForLoss(const ZoneData& run) {
    RunResult result{run, {}};
    if (run.Level > 0) result.Rewards = Utils::GetRunLoot(run, run.Level);
    Utils::Loot(result.Rewards, "");
    MissionManager::AddLostRun();
    Save::MarkChanged();
    if (!Constant::IsEventZone(run.Zone)) Save::PiggyBank.PlusDiamondLose();
    return result;
}

void RunRewards::Grant(const std::vector<LootData>& rewards, int factor) {
    while (factor-- > 0) Utils::Loot(rewards, "");
    int halloweenSteps = Save::Halloween.TrackingHalloweenPassLevelUp(Tuning().PumpkinHaloweenPass);
    int christmasSteps = Save::Christmas.TrackingChristmasPassLevelUp(Tuning().Christmas_GiftBoxPass);
    FirebaseManager::OnHalloweenPassLevelUp(halloweenSteps);
    FirebaseManager::OnChristmasPassLevelUp(christmasSteps);
}
