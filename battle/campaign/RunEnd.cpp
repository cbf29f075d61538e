// How a campaign run ends: the player wins it, loses it, or abandons it. Each of these functions calls EndRun(), which
// stops the battle and deletes the data of the run.
#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/RunRewards.h"
#include "battle/map/Pickup.h"
#include "framework/Constant.h"
#include "framework/GameManager.h"
#include "save/MissionManager.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
void SaveVictoryAndSelectNextZone(int wonZone) {
    GameManager::JustWonZone = wonZone;
    Save::User.CompleteZone(wonZone);
    MissionManager::ReportRunWon();
    if (wonZone < Constant::MaxZone - 1) Live::Zone.NextZone();
    Save::Zone.SetData(Live::Zone);
    Save::Zone.Save();
}
}  // namespace

void MainGameManager::WinRun() {
    Pickups::GetCurrent()->CollectFlyingPickups(*player);
    RunResult result = RunRewards::GrantRewardsForWonRun(EndRun());
    if (SavesRun) SaveVictoryAndSelectNextZone(result.Run.Zone);
    GameManager::WasLastBattleSuccessful = true;
    OnRunWon();
    On::WinGame.Post();            // stops the battle
    On::ShowWinGame.Post(result);  // opens the panel with the rewards
}

void MainGameManager::LoseRun() {
    Pickups::GetCurrent()->CollectFlyingPickups(*player);
    RunResult result = RunRewards::GrantRewardsForLostRun(EndRun());
    result.UsedTrialHero = trialHero.has_value();
    On::LoseGame.Post(result);
}

// Ends the run when the player gives up or restarts. If the final boss is already dead, the zone still counts as won.
void MainGameManager::AbandonRun() {
    if (SavesRun) {
        Save::Zone.CountBattleOnce();  // the energy stays spent, even if the fight has not begun
        Utils::CompleteZoneIfWon();
    }
    EndRun();
}

// Returns the data of the run, from which the rewards are calculated.
ZoneData MainGameManager::EndRun() {
    isOver = true;
    StopGameTimeAtBattleEnd();
    runRoutine.Kill();
    MissionManager::SaveDefeatEnemyMission();
    ZoneData run = Live::Zone.Clone();
    DeleteRunData();
    return run;
}

void MainGameManager::DeleteRunData() {
    if (SavesRun) Utils::EndCampaignRun();  // deletes the saved run, which the player could otherwise continue
    Live::Zone.Clear();
}
