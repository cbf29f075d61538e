// The end of the pizza battle. It ends when the time is up or the hero dies, but the player can revive the hero once.
// The player wins with at least one star, and keeps the collected pizzas in any case. Tables and records call this
// battle `BattleFood` or `BF`.
//
// BattleFoodGame.cpp first calls FightWithOneRevival(). If the hero is alive afterwards, the time is up, and it calls
// FinishBattleAfterTimeUp(). Otherwise, it calls FinishBattle().
#include "battle/campaign/RunRewards.h"
#include "battle/map/Pickup.h"
#include "modes/pizza/BattleFoodGame.h"
#include "modes/pizza/ZoneBFData.h"
#include "modes/pizza/ZoneBattleFood.h"
#include "modes/shared/SideScene.h"
#include "panels/SceneRoot.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/events/Pizza.h"
#include "ui/battle/end/UIRevive.h"

namespace {
bool IsPlayerDead() { return GetPlayer()->IsDead(); }
}  // namespace

Routine BattleFoodGame::FightWithOneRevival() {
    co_await WaitForTimeUpOrDeath();
    if (!IsPlayerDead()) co_return;
    co_await OfferRevival();
    if (!GetPanel<UIRevive>().HasAcceptedRevival()) co_return;
    co_await RevivePlayerWithExtraTime();
    co_await WaitForTimeUpOrDeath();
}

Routine BattleFoodGame::WaitForTimeUpOrDeath() {
    co_await Until([this] { return GetClock().HasEnded() || IsPlayerDead(); });
}

Routine BattleFoodGame::OfferRevival() {
    const ScopedHold pause = PauseGameTime();
    co_await GetPanel<UIRevive>().OfferRevival();
}

Routine BattleFoodGame::RevivePlayerWithExtraTime() {
    const int extraSeconds = Tuning().TimeIncreaseReviveBF;
    GetPlayer()->Revive();  // takes effect in the next step
    GetClock().Start(GetClock().GetSecondsLeft() + extraSeconds);
    co_await Until([] { return !IsPlayerDead(); });
    co_await WaitForPlayer();
}

// Gives the player a moment to collect the remaining loot. Meanwhile, the player cannot give up.
Routine BattleFoodGame::FinishBattleAfterTimeUp() {
    constexpr float collectingDuration = 2;  // seconds
    CanPause = false;
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();  // the player may have just opened a dialog
    const ScopedHold protection = GetPlayer()->MakeInvulnerable();
    GetComponent<ZoneBattleFood>()->StopSpawningAndRemoveEnemies();
    On::EndCDTime.Post();  // the countdown has ended
    co_await Seconds(collectingDuration);
    FinishBattle();
}

void BattleFoodGame::FinishBattle() {
    if (IsOver()) return;
    Pickups::GetCurrent()->CollectFlyingPickups(*GetPlayer());  // before the end, so that they still count
    StopFight();
    StopGameTimeAtBattleEnd();
    const bool hasEarnedStar = Live::ZoneBF.GetEarnedStarCount() > 0;
    const bool isWon = hasEarnedStar && !IsPlayerDead();
    SaveResult(isWon);
    if (isWon) On::WinGame.Post();
    else On::LoseGame.Post(RunResult());  // only campaign runs have a result that screens read
}

// Saves the collected pizzas and the rewards before the result is shown, so that they are not lost if the game closes.
void BattleFoodGame::SaveResult(bool isWon) {
    GameManager::WasLastBattleSuccessful = isWon;
    Save::BattleFood.IncreasePizza(Live::ZoneBF.Pizza);
    if (isWon) Utils::Loot(Live::ZoneBF.GetReward(), "Win Battle Food");
    Save::MarkRecordsChanged();
    MissionManager::SaveDefeatEnemyMission();
}
