// Finds an opponent for a duel. Usually, the table row for the player's rank decides how strong the opponent is. If the
// player has no rank yet or is too strong for it, the opponent is about as strong as the player.
#include "modes/tournament/season/Matchmaking.h"

#include "framework/Draws.h"
#include "modes/tournament/season/GenerateOpponent.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/PlayerStat.h"
#include "services/analytics/FirebaseManager.h"

namespace {
// Returns the row with the nearest rank and star, because the table does not contain all of them. Returns nullptr if
// the table is empty.
const TournamentOpponentEntity* FindNearestRow(RankStarPair wantedRank) {
    auto getDistance = [&wantedRank](const TournamentOpponentEntity& row) {
        return std::pair{std::abs(row.RankId - wantedRank.Rank), std::abs(row.StarId - wantedRank.Star)};
    };
    const TournamentOpponentEntity* nearestRow = nullptr;
    for (const auto& rowsOfRank : Base::TournamentOpponent)
        for (const TournamentOpponentEntity& row : rowsOfRank)
            if (!nearestRow || getDistance(row) < getDistance(*nearestRow)) nearestRow = &row;
    return nearestRow;
}

// Whether the opponent's strength depends on the player's power instead of the player's rank.
bool ShouldChooseOpponentByPower(RankStarPair rankByPower) {
    const TournamentSave& tournament = Save::Tournament;
    if (tournament.IsNoRank()) return true;
    const bool isTooStrongForRank = tournament.GetRankAndStar() < rankByPower;
    return isTooStrongForRank && MathExtension::RollChance(Tuning().Tournament_FindOpponentOverPowerRate);
}
}  // namespace

std::optional<Matchmaking::Opponent> Matchmaking::FindRandomOpponent() {
    const float playerPower = PlayerStat().Power();
    const RankStarPair rankByPower = Base::FindRankByPower(playerPower);
    const bool isAsStrongAsPlayer = ShouldChooseOpponentByPower(rankByPower);
    const RankStarPair opponentRank = isAsStrongAsPlayer ? rankByPower : Save::Tournament.GetRankAndStar();
    const TournamentOpponentEntity* row = FindNearestRow(opponentRank);
    return row ? std::optional(GenerateOpponent(*row, isAsStrongAsPlayer)) : std::nullopt;
}

void Matchmaking::ReportIfMatchIsUnfair(const HeroPvpData& opponent) {
    constexpr float minPowerFactor = 3;
    const bool isUnequal = PlayerStat().Power() >= minPowerFactor * float(opponent.PowerRange);
    if (isUnequal) FirebaseManager::OnOverPowerTournament();
}
