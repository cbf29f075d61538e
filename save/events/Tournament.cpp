// The player's points and rank in duels. Each rank has several stars, and each star requires a number of points. The
// first duels are placement battles: they give no points, but then the game assigns a rank that fits the player's
// power. The menu announces a rank only if it is the best of the season.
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

void TournamentSave::RecordVictory(int gainedPoints, float playerPower) {
    if (IsNoRank()) {
        AddBattle(BattleWon, playerPower);
    } else {
        SetPointsAndUpdateRank(Point + gainedPoints);
        UpdateBestRank();
    }
}

void TournamentSave::RecordDefeat(int lostPoints, float playerPower) {
    if (IsNoRank()) AddBattle(BattleLost, playerPower);
    else SetPointsAndUpdateRank(std::max(Point - lostPoints, 0));
}

void TournamentSave::SetPointsAndUpdateRank(int newPoints) {
    Point = newPoints;
    SetRankAndStar(Base::FindRankByPoint(Point));
    Save::MarkRecordsChanged();
}

// Adds the result of a placement battle.
void TournamentSave::AddBattle(int battleResult, float playerPower) {
    Battles.push_back(battleResult);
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

void TournamentSave::SetBestRank(RankStarPair rankAndStar) {
    NewRank = rankAndStar.Rank;
    NewStar = rankAndStar.Star;
}

void TournamentSave::UpdateBestRank() {
    const RankStarPair previousBest = GetBestRank();
    if (GetRankAndStar() <= previousBest) return;
    SetBestRank(GetRankAndStar());
    // The menu announces the increase if at least one of these numbers is positive, and then resets both to 0.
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
    Rank = Star = Point = NewRankAmount = NewStarAmount = 0;
    SetBestRank({});
}
