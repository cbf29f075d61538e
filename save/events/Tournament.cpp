// The player's points and rank in duels. Each rank has several stars, and each star requires a number of points. The
// first duels are placement duels: they give no points, but then the game assigns a rank that fits the player's power.
#include "save/events/Tournament.h"

#include "framework/Draws.h"
#include "save/Tuning.h"

TournamentSave Save::Tournament;

namespace {
constexpr int BattleLost = 0;
constexpr int BattleWon = 1;

// Returns a random number of points that lies 80 to 90 % of the way from the current star to the next one.
int DrawPointsCloseToNextStar(const TournamentSave::RequiredPoints& starPoints) {
    constexpr float minProgress = 0.8f;
    constexpr float maxProgress = 0.9f;
    const float progress = MathExtension::Random(minProgress, maxProgress);
    return starPoints.Current + int(progress * float(starPoints.Next - starPoints.Current));
}
}  // namespace

void TournamentSave::AddPoint(int points, float powerForInitialRank) {
    const bool isPlacementBattle = IsNoRank();
    if (isPlacementBattle) {
        AddBattle(BattleWon, powerForInitialRank);
    } else {
        SetPointsAndUpdateRank(Point + points);
        UpdateBestRank();
    }
}

void TournamentSave::SubtractPoint(int points, float powerForInitialRank) {
    const bool isPlacementBattle = IsNoRank();
    const int lostPoints = std::abs(points);  // 100 and -100 both mean a loss of 100 points
    if (isPlacementBattle) AddBattle(BattleLost, powerForInitialRank);
    else SetPointsAndUpdateRank(std::max(Point - lostPoints, 0));
}

void TournamentSave::SetPointsAndUpdateRank(int newPoints) {
    Point = newPoints;
    SetRankAndStar(Base::FindRankByPoint(Point));
    Save::MarkRecordsChanged();
}

void TournamentSave::AddBattle(int battleResult, float powerForInitialRank) {
    Battles.push_back(battleResult);
    const bool isLastPlacementBattle = int(Battles.size()) >= Tuning().Tournament_BattleNoRank;
    if (isLastPlacementBattle) AssignInitialRank(powerForInitialRank);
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
    NewRank = Rank;
    NewStar = Star;
    // The menu announces the new rank if at least one of these numbers is positive.
    if (Rank > previousBest.Rank) NewRankAmount = Rank - previousBest.Rank;
    if (Star > previousBest.Star) NewStarAmount = Star - previousBest.Star;
}

TournamentSave::RequiredPoints TournamentSave::GetRequiredPoints(RankStarPair rankAndStar) {
    constexpr int firstRank = 1;
    const auto [rank, star] = rankAndStar;
    if (rank < firstRank) return {.Current = 0, .Next = Base::Tournament[firstRank].Points.at(0)};
    const TournamentEntity& currentRank = Base::Tournament[rank];
    const int currentPoints = currentRank.Points.at(std::min(star, currentRank.MaxStar));
    const bool hasNextStar = star < currentRank.MaxStar;
    if (hasNextStar) return {.Current = currentPoints, .Next = currentRank.Points.at(star + 1)};
    const TournamentEntity* nextRank = Base::Tournament.Find(rank + 1);
    return {.Current = currentPoints, .Next = nextRank ? nextRank->Points.at(0) : currentPoints};
}

void TournamentSave::Fix() {
    const bool isKnownRank = IsNoRank() || Base::Tournament.Find(Rank);
    if (!isKnownRank) SetRankAndStar(Base::FindRankByPoint(Point));
}

void TournamentSave::Clear() {
    Battles.clear();
    Rank = Star = Point = NewRank = NewStar = NewRankAmount = NewStarAmount = 0;
}
