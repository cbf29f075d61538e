// How the progress bar in the rank view moves after a duel.
//
// For example, the player gets from rank 2 with one star to rank 3 with one star, and is halfway to the next star:
// 1. The bar fills up, and rank 3 appears.
// 2. The bar fills up from empty, because the player has also won a star of this rank.
// 3. The bar moves from empty to one half.
//
// If the player has lost a star, the bar only moves once, from full to the remaining progress.
#include "modes/tournament/views/BarMovements.h"

#include "save/events/Tournament.h"

namespace {
// Returns what appears one by one while the player rises from `previousRank` to `currentRank`: each new rank, and then
// each star of the last rank. This rank has no successor, but the player can still earn stars in it.
std::vector<RankStarPair> GetGainedRanks(RankStarPair previousRank, RankStarPair currentRank) {
    std::vector<RankStarPair> gainedRanks;
    RankStarPair rank = previousRank;
    while (true) {
        if (IsLastRank(rank.Rank)) rank.Star++;
        else rank = {.Rank = rank.Rank + 1, .Star = 0};
        if (rank > currentRank) return gainedRanks;
        gainedRanks.push_back(rank);
    }
}

std::vector<BarMovement> GetMovementsAfterGain(const RankAndPoints& previous, const RankAndPoints& current) {
    std::vector<BarMovement> movements;
    RankStarPair rank = previous.Rank;
    float level = GetBarLevel(previous);
    for (RankStarPair gainedRank : GetGainedRanks(previous.Rank, current.Rank)) {
        movements.push_back({.Rank = rank, .Start = level, .HasWonStar = true, .NewRank = gainedRank});
        rank = gainedRank;
        level = BarMovement::Empty;
    }
    const bool hasWonStarOfCurrentRank = current.Points >= TournamentSave::GetRequiredPoints(rank).Next;
    if (hasWonStarOfCurrentRank) {
        movements.push_back({.Rank = rank, .Start = level, .HasWonStar = true});
        const bool hasNextStar = rank < current.Rank;
        level = hasNextStar ? BarMovement::Empty : BarMovement::Full;  // after the very last star, the bar stays full
    }
    movements.push_back({.Rank = current.Rank, .Start = level, .End = GetBarLevel(current)});
    return movements;
}
}  // namespace

std::vector<BarMovement> GetBarMovements(const RankAndPoints& previous, const RankAndPoints& current) {
    // Compares the points, because the result of the duel does not matter. The last placement duel gives the player a
    // first rank and points, even if the player has lost that duel.
    const bool hasWonPoints = current.Points > previous.Points;
    const bool hasLostStar = current.Rank < previous.Rank;
    if (hasWonPoints) return GetMovementsAfterGain(previous, current);
    const float startLevel = hasLostStar ? BarMovement::Full : GetBarLevel(previous);
    return {{.Rank = current.Rank, .Start = startLevel, .End = GetBarLevel(current)}};
}

float GetBarLevel(const RankAndPoints& standing) {
    const bool hasRank = standing.Rank.Rank >= 1;
    if (!hasRank) return BarMovement::Empty;
    const auto [pointsForCurrentStar, pointsForNextStar] = TournamentSave::GetRequiredPoints(standing.Rank);
    const bool hasNextStar = pointsForNextStar > pointsForCurrentStar;
    if (!hasNextStar) return BarMovement::Full;
    const float earnedPoints = float(standing.Points - pointsForCurrentStar);
    const float requiredPoints = float(pointsForNextStar - pointsForCurrentStar);
    return std::clamp(earnedPoints / requiredPoints, BarMovement::Empty, BarMovement::Full);
}

bool IsLastRank(int rank) { return !Base::TournamentRank.Find(rank + 1); }
