// The end of a duel. EndMatch() counts the result at once, and ShowMatchResult() shows it afterwards. Players who leave
// the game before the result appears have also won or lost.
#include "engine/base/Log.h"
#include "modes/tournament/duel/Duel.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "modes/tournament/duel/screens/UITournamentToast.h"
#include "panels/SceneRoot.h"

using enum TournamentRoundResult;

namespace {
void LogWinner(TournamentRoundResult matchResult) {
    const std::string winner = matchResult == Win ? "You" : "Competitor";
    Log("End Batlle Winner is: " + winner);
}

void KillByRules(Hero& hero) {
    constexpr Human* noAttacker = nullptr;
    hero.Die(noAttacker, DeathCause::RulesOfMode);
}
}  // namespace

void TournamentGameManager::FinishMatch() {
    const TournamentRoundResult matchResult = battleData.GetBattleCurrentResult();
    LogWinner(matchResult);
    const bool hasEndedBySurrender = IsOver();
    if (hasEndedBySurrender) return;
    EndMatch(matchResult);
    Run(ShowMatchResult());
}

void TournamentGameManager::EndMatch(TournamentRoundResult playerResult, bool hasSurrenderedInFirstRound) {
    StopFight();
    const bool hasPlayerWon = playerResult == Win;
    pendingResult = playerResult;
    GameManager::WasLastBattleSuccessful = hasPlayerWon;
    StopRoundEffects();
    On::DuelDecided.Post({.Won = hasPlayerWon, .IsGivenUp = hasSurrenderedInFirstRound});
}

void TournamentGameManager::QuickEndGame(TournamentRoundResult playerResult) {
    const bool isFirstRound = battleData.CurrentBattleIndex == 0;
    const bool hasGivenUpEarly = playerResult == Lose && isFirstRound;
    if (IsOver()) return;
    EndMatch(playerResult, hasGivenUpEarly);
    SkipRemainingRounds(playerResult);
}

void TournamentGameManager::SkipRemainingRounds(TournamentRoundResult playerResult) {
    if (playerResult == Win) KillByRules(*bot);
    else KillByRules(*player);
    while (battleData.CurrentBattleIndex < TournamentUserData::Rounds) battleData.SetEndRound(playerResult);
    On::UpdateHudInfoTournament.Post();
    Run(ShowMatchResult());
}

Routine TournamentGameManager::ShowMatchResult() {
    if (pendingResult == None) co_return;
    co_await GetPanel<UITournamentToast>().ShowMatchResult(pendingResult);
    PostMatchResultEvent();
}

void TournamentGameManager::OnAppBackgrounded() {
    if (!IsOver()) EndMatch(Lose);
    PostMatchResultEvent();
}

void TournamentGameManager::PostMatchResultEvent() {
    const TournamentRoundResult result = pendingResult;
    pendingResult = None;  // posts the result only once
    if (result == Win) On::TournamentVictory.Post();
    if (result == Lose) On::TournamentDefeat.Post();
}
