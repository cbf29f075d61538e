#include "modes/tournament/duel/TournamentBattleData.h"

using enum TournamentRoundResult;

int TournamentUserData::PointWin() const { return int(std::ranges::count(battleResults, Win)); }

void TournamentBattleData::SetEndRound(TournamentRoundResult playerResult) {
    if (CurrentBattleIndex >= TournamentUserData::Rounds) return;
    auto round = size_t(CurrentBattleIndex++);
    Player.battleResults[round] = playerResult == Win ? Win : Lose;
    Competitor.battleResults[round] = playerResult == Win ? Lose : Win;
}

TournamentRoundResult TournamentBattleData::GetBattleCurrentResult() const {
    constexpr int winsNeeded = 2;
    if (Player.PointWin() >= winsNeeded) return Win;
    return Competitor.PointWin() >= winsNeeded ? Lose : None;
}
