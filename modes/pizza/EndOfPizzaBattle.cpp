// The end of the pizza battle. The player wins with at least one star, but keeps the collected pizzas in any case.
#include "battle/campaign/RunRewards.h"
#include "battle/map/Pickup.h"
#include "modes/pizza/BattleFoodGame.h"
#include "modes/pizza/ZoneBFData.h"
#include "modes/pizza/ZoneBattleFood.h"
#include "modes/shared/SideScene.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/events/Pizza.h"

// Shows that the time is up. For a moment, the player can still collect loot, but cannot give up.
Routine BattleFoodGame::EndGameAfterTimeUpMessage() {
    constexpr float messageDuration = 2;  // seconds
    CanPause = false;
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();  // the player may have just opened a dialog
    const ScopedHold protection = GetPlayer()->MakeInvulnerable();
    GetComponent<ZoneBattleFood>()->EndGame();  // removes all enemies
    On::EndCDTime.Post();                       // shows that the time is up
    co_await Seconds(messageDuration);
    EndGame();
}

void BattleFoodGame::EndGame() {
    if (IsOver()) return;
    Pickups::GetCurrent()->CollectFlyingPickups(*GetPlayer());  // before the end, so that they still count
    StopFight();
    StopGameTimeAtBattleEnd();
    const bool hasEarnedStar = Live::ZoneBF.GetEarnedStarCount() > 0;
    const bool isWon = hasEarnedStar && !GetPlayer()->IsDead();
    SaveResult(isWon);
    const RunResult noCampaignResult{};
    if (isWon) On::WinGame.Post();
    else On::LoseGame.Post(noCampaignResult);
}

// Saves the collected pizzas and the rewards before the result is shown, so that they are not lost if the game closes.
void BattleFoodGame::SaveResult(bool isWon) {
    GameManager::WasLastBattleSuccessful = isWon;
    Save::BattleFood.IncreasePizza(Live::ZoneBF.Pizza);
    if (isWon) Utils::Loot(Live::ZoneBF.GetReward(), "Win Battle Food");
    Save::MarkRecordsChanged();
    MissionManager::SaveDefeatEnemyMission();
}
