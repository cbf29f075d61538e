// The player's points and rank in duels. Each rank has several stars, and each star requires a number of points. The
// first duels are placement battles: they give no points, but after the last one, the player gets a rank that fits
// their power. The menu announces a rank only if it is the best of the season.
#include "save/events/Tournament.h"

#include "framework/Draws.h"
#include "save/Tuning.h"

TournamentSave Save::Tournament;

namespace {
// Returns the number of points that a star requires, or nullopt if its rank does not exist.
std::optional<int> FindPointsForStar(RankStarPair rankAndStar) {
    const TournamentEntity* rank = Base::Tournament.Find(rankAndStar.Rank);
    if (!rank) return std::nullopt;
    return rank->Points.at(std::min(rankAndStar.Star, rank->MaxStar));
}

RankStarPair GetNextStar(RankStarPair rankAndStar) {
    const TournamentEntity* rank = Base::Tournament.Find(rankAndStar.Rank);
    const bool isLastStarOfRank = !rank || rankAndStar.Star >= rank->MaxStar;
    if (isLastStarOfRank) return {.Rank = rankAndStar.Rank + 1, .Star = 0};
    return {.Rank = rankAndStar.Rank, .Star = rankAndStar.Star + 1};
}

// Returns a random number of points that lies 80 to 90 % of the way from the current star to the next one.
int DrawPointsCloseToNextStar(const TournamentSave::RequiredPoints& starPoints) {
    constexpr float minProgress = 0.8f;
    constexpr float maxProgress = 0.9f;
    const float progress = MathExtension::Random(minProgress, maxProgress);
    return starPoints.Current + int(progress * float(starPoints.Next - starPoints.Current));
}
}  // namespace

void TournamentSave::RecordVictory(int gainedPoints, float playerPower) {
    if (!HasRank()) {
        FinishPlacementBattle(PlacementResult::Won, playerPower);
        return;
    }
    SetPointsAndUpdateRank(Point + gainedPoints);
    UpdateBestRank();
}

void TournamentSave::RecordDefeat(int lostPoints, float playerPower) {
    if (HasRank()) SetPointsAndUpdateRank(std::max(Point - lostPoints, 0));
    else FinishPlacementBattle(PlacementResult::Lost, playerPower);
}

void TournamentSave::SetPointsAndUpdateRank(int newPoints) {
    Point = newPoints;
    SetRankAndStar(Base::FindRankByPoint(Point));
    Save::MarkRecordsChanged();
}

void TournamentSave::FinishPlacementBattle(PlacementResult result, float playerPower) {
    Battles.push_back(int(result));
    const bool isLastPlacementBattle = int(Battles.size()) >= Tuning().Tournament_BattleNoRank;
    if (isLastPlacementBattle) AssignInitialRank(playerPower);
    Save::MarkRecordsChanged();
}

void TournamentSave::AssignInitialRank(float playerPower) {
    SetRankAndStar(Base::FindRankByPower(playerPower));
    UpdateBestRank();
    Point = DrawPointsCloseToNextStar(GetRequiredPoints(GetRankAndStar()));
    RecalculateRankOldUser = true;  // part of the stored format, but nothing reads it
}

void TournamentSave::SetRankAndStar(RankStarPair rankAndStar) {
    Rank = rankAndStar.Rank;
    Star = rankAndStar.Star;
}

void TournamentSave::UpdateBestRank() {
    const RankStarPair previousBest = GetBestRank();
    if (GetRankAndStar() <= previousBest) return;
    SetBestRank(GetRankAndStar());
    AnnounceIncrease(Rank - previousBest.Rank, Star - previousBest.Star);
}

TournamentSave::RequiredPoints TournamentSave::GetRequiredPoints(RankStarPair rankAndStar) {
    const int currentPoints = FindPointsForStar(rankAndStar).value_or(0);
    const int nextPoints = FindPointsForStar(GetNextStar(rankAndStar)).value_or(currentPoints);  // there may be no next
    return {.Current = currentPoints, .Next = nextPoints};
}

void TournamentSave::BringUpToDate() {
    const bool isKnownRank = !HasRank() || Base::Tournament.Find(Rank);
    if (!isKnownRank) SetRankAndStar(Base::FindRankByPoint(Point));
}

void TournamentSave::Clear() {
    Battles.clear();
    Point = 0;
    SetRankAndStar({});
    SetBestRank({});
    NewRankAmount = NewStarAmount = 0;  // the menu has nothing to announce
}
