// The end of a duel. There are three ways to end it:
// - EndDuelAfterLastRound(): one side has won enough rounds.
// - EndDuelBySurrender(): one side gives up. SurrenderOfBot.cpp does the same for the bot, and first shows a message.
// - OnAppBackgrounded(): the player leaves the game, and loses the duel.
//
// Each of them calls DecideDuel(), which counts the result at once. The game shows the result afterwards. So players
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

void TournamentGameManager::EndDuelAfterLastRound() {
    if (IsOver()) return;
    const TournamentRoundResult duelResult = battleData.GetDuelResult();
    // "Batlle" is misspelled in the established text of the log.
    Log(std::string("End Batlle Winner is: ") + (duelResult == Win ? "You" : "Competitor"));
    DecideDuel(duelResult);
    Run(ShowDuelResult());
}

void TournamentGameManager::EndDuelBySurrender(TournamentRoundResult playerResult) {
    if (IsOver()) return;
    const bool hasPlayerSurrendered = playerResult == Lose;
    DecideDuel(playerResult, /*isGivenUp=*/hasPlayerSurrendered && battleData.IsFirstRound());
    ShowSurrender(playerResult);
    Run(ShowDuelResult());
}

void TournamentGameManager::OnAppBackgrounded() {
    if (!IsOver()) DecideDuel(Lose);
    PostDuelResultEvent();  // also if the duel was already decided, but its result is not shown yet
}

void TournamentGameManager::DecideDuel(TournamentRoundResult playerResult, bool isGivenUp) {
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

Routine TournamentGameManager::ShowDuelResult() {
    if (pendingResult == None) co_return;
    co_await GetPanel<UITournamentToast>().ShowDuelResult(pendingResult);
    PostDuelResultEvent();
}

// Posts the result only once, even if the player leaves the game while ShowDuelResult() is running.
void TournamentGameManager::PostDuelResultEvent() {
    const TournamentRoundResult result = std::exchange(pendingResult, None);
    if (result == Win) On::TournamentVictory.Post();
    if (result == Lose) On::TournamentDefeat.Post();
}
