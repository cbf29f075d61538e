#include "modes/tournament/duel/TournamentBattleData.h"

using enum TournamentRoundResult;

int TournamentUserData::PointWin() const { return int(std::ranges::count(battleResults, Win)); }

void TournamentBattleData::SetEndRound(TournamentRoundResult playerResult) {
    if (CurrentBattleIndex >= TournamentUserData::Rounds) return;
    const bool hasPlayerWon = playerResult == Win;
    Player.battleResults[CurrentBattleIndex] = hasPlayerWon ? Win : Lose;
    Competitor.battleResults[CurrentBattleIndex] = hasPlayerWon ? Lose : Win;
    CurrentBattleIndex++;
}

TournamentRoundResult TournamentBattleData::GetDuelResult() const {
    constexpr int requiredWins = 2;
    if (Player.PointWin() >= requiredWins) return Win;
    if (Competitor.PointWin() >= requiredWins) return Lose;
    return None;
}
