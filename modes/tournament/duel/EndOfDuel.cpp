// The end of a duel. There are three ways to end it:
// - EndMatchAfterLastRound(): one side has won enough rounds.
// - EndMatchBySurrender(): one side gives up. SurrenderOfBot.cpp does the same for the bot, and first shows a message.
// - OnAppBackgrounded(): the player leaves the game, and loses the duel.
//
// Each of them calls DecideMatch(), which counts the result at once. The game shows the result afterwards. So players
// who close the game before they see the result have also won or lost.
#include "engine/base/Log.h"
#include "modes/tournament/duel/Duel.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "modes/tournament/duel/screens/UITournamentToast.h"
#include "panels/SceneRoot.h"

using enum TournamentRoundResult;

namespace {
void KillByRules(Hero& hero) {
    constexpr Human* noAttacker = nullptr;
    hero.Die(noAttacker, DeathCause::RulesOfMode);
}
}  // namespace

void TournamentGameManager::EndMatchAfterLastRound() {
    if (IsOver()) return;
    const TournamentRoundResult matchResult = battleData.GetMatchResult();
    // "Batlle" is misspelled in the established text of the log.
    Log(std::string("End Batlle Winner is: ") + (matchResult == Win ? "You" : "Competitor"));
    DecideMatch(matchResult);
    Run(ShowMatchResult());
}

void TournamentGameManager::EndMatchBySurrender(TournamentRoundResult playerResult) {
    if (IsOver()) return;
    const bool hasPlayerSurrendered = playerResult == Lose;
    DecideMatch(playerResult, /*isGivenUp=*/hasPlayerSurrendered && battleData.IsFirstRound());
    ShowSurrender(playerResult);
    Run(ShowMatchResult());
}

void TournamentGameManager::OnAppBackgrounded() {
    if (!IsOver()) DecideMatch(Lose);
    PostMatchResultEvent();  // also if the match was already decided, but its result is not shown yet
}

void TournamentGameManager::DecideMatch(TournamentRoundResult playerResult, bool isGivenUp) {
    StopFight();
    const bool hasPlayerWon = playerResult == Win;
    pendingResult = playerResult;
    GameManager::WasLastBattleSuccessful = hasPlayerWon;
    StopRoundEffects();
    On::DuelDecided.Post({.Won = hasPlayerWon, .IsGivenUp = isGivenUp});
}

// The hero who has surrendered falls, and the score shows that the other hero has won all remaining rounds.
void TournamentGameManager::ShowSurrender(TournamentRoundResult playerResult) {
    if (playerResult == Win) KillByRules(*bot);
    else KillByRules(*player);
    while (!battleData.AreAllRoundsOver()) battleData.SetEndRound(playerResult);
    On::UpdateHudInfoTournament.Post();
}

Routine TournamentGameManager::ShowMatchResult() {
    if (pendingResult == None) co_return;
    co_await GetPanel<UITournamentToast>().ShowMatchResult(pendingResult);
    PostMatchResultEvent();
}

// Posts the result only once, even if the player leaves the game while ShowMatchResult() is running.
void TournamentGameManager::PostMatchResultEvent() {
    const TournamentRoundResult result = std::exchange(pendingResult, None);
    if (result == Win) On::TournamentVictory.Post();
    if (result == Lose) On::TournamentDefeat.Post();
}
