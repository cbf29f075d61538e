// A round of a duel. TournamentGameManager::PlayBattle() calls these functions for each round:
// 1. PrepareRound(): the player and the bot choose abilities.
// 2. PlayRound(): they fight until one of them is dead. When the time is up, both heroes burn, so that each round has a
//    winner.
// 3. FinishRound() stores and shows the result.
#include "battle/fight/Factory.h"
#include "framework/Draws.h"
#include "modes/shared/SideScene.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "modes/tournament/duel/screens/UITournamentRedAlert.h"
#include "modes/tournament/duel/screens/UITournamentToast.h"
#include "modes/tournament/duel/screens/UITournamentWaitParticipant.h"
#include "panels/SceneRoot.h"
#include "save/Tuning.h"

using enum TournamentRoundResult;

Routine TournamentGameManager::PrepareRound() {
    const TournamentConfigEntity& round = GetCurrentTournamentEntity();
    ResetHeroes();
    GetClock().SetSecondsLeft(round.BattleTime);
    On::EnterNewRoundTournament.Post(round);
    const int roundNumber = battleData.CurrentRoundIndex() + 1;
    co_await GetPanel<UITournamentToast>().EnterNewRound(roundNumber);
    co_await OfferAbilitiesForRound();
    co_await GetPanel<UITournamentToast>().CountDownToFight();
}

void TournamentGameManager::ResetHeroes() {
    player->Owner().SetWorldPosition(GetStartPosition(PlayerIndex));
    bot->Owner().SetWorldPosition(GetStartPosition(BotIndex));
    player->ResetForRound();
    bot->ResetForRound();
    bot->RestartDecisionLoop();
}

// Offers abilities to the player. If the player picks quickly, sometimes waits as if the bot were still choosing.
Routine TournamentGameManager::OfferAbilitiesForRound() {
    constexpr float botChoiceDuration = 2;  // seconds
    const TournamentConfigEntity& round = GetCurrentTournamentEntity();
    On::ShowAbilityTournament.Post(round);
    co_await OfferAbilityCards(round.AbilityAmount, round.PrepareTime);
    const bool wasTimeUp = GetPanel<UIPickBatch>().IsTimeUp();
    On::EndChooseAbilityTournament.Post(wasTimeUp);
    const bool hasBotChosen = wasTimeUp || MathExtension::RandomBool();
    if (!hasBotChosen) co_await GetPanel<UITournamentWaitParticipant>().ShowFor(botChoiceDuration);
}

// The bot picks an ability whenever the player does.
void TournamentGameManager::OnCardPicked() {
    On::AutoApplyAbilityBotTournament.Post();  // only announces the pick
    PickAbilityForEachBot(Tuning().ListIdAbilityTournament);
}

Routine TournamentGameManager::PlayRound() {
    On::StartBattleTournament.Post();
    GetPanel<UITournamentToast>().ShowStartBattle();
    if (botCanSurrender) Run(LetBotSurrenderAtRandomTime());
    GetClock().Start(GetCurrentTournamentEntity().BattleTime);
    co_await WaitUntilAnyHeroDies();
}

Routine TournamentGameManager::WaitUntilAnyHeroDies() {
    co_await Until([this] { return player->IsDead() || bot->IsDead(); });
    co_await NextStep();  // the other hero may die in the same step
}

void TournamentGameManager::OnTimeUp() {
    GetPanel<UITournamentRedAlert>().Show();
    GetPanel<UITournamentToast>().ShowTieBreakBattle();
    const float burnPercentage = Tuning().Tournament_BurningRatio;
    On::EndTimerEffectTournament.Post(burnPercentage);
    player->BurnTime(burnPercentage);
    bot->BurnTime(burnPercentage);
}

// Stores the result of the round. Shows the result unless it has decided the duel.
Routine TournamentGameManager::FinishRound() {
    constexpr double delayAfterResult = 1;  // seconds
    // The player also wins if both heroes die at the same time.
    const TournamentRoundResult roundResult = bot->IsDead() ? Win : Lose;
    StopRound(roundResult);
    if (IsDuelDecided()) co_return;
    co_await GetPanel<UITournamentToast>().ShowRoundResult(roundResult);
    co_await Seconds(delayAfterResult);
}

void TournamentGameManager::StopRound(TournamentRoundResult playerResult) {
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();
    StopRoundEffects();
    battleData.SetEndRound(playerResult);
    On::EndRoundTournament.Post(playerResult);
    On::UpdateHudInfoTournament.Post();
}

void TournamentGameManager::StopRoundEffects() {
    GetClock().Stop();
    GetPanel<UITournamentRedAlert>().Hide();
    player->RemoveBurn();
    player->EndImmunity();
    bot->RemoveBurn();
    bot->EndImmunity();
    Factory::GetCurrent()->UnfreezeEnemies();
    // Abilities can freeze the opponent for some time, see FreezeOpponents().
    for (const RoutineHandle& freezing : freezeRoutines) freezing.Kill();
    freezeRoutines.clear();
}
