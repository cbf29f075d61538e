#include "save/events/Tournament.h"

#include "framework/Draws.h"
#include "save/Tuning.h"

TournamentSave Save::Tournament;

namespace {
constexpr int BattleLost = 0, BattleWon = 1;
}

void TournamentSave::AddPoint(int points, float playerPower) {
    if (IsNoRank()) return AddBattle(BattleWon, playerPower);
    Point += points;
    auto [rank, star] = Base::FindRankByPoint(Point);
    Rank = rank;
    Star = star;
    // Announce only a new highest rank, or a new highest star within the highest rank.
    if (GetRankAndStar() > RankStarPair{NewRank, NewStar}) {
        if (Rank > NewRank) NewRankAmount = Rank - NewRank;
        if (Star > NewStar) NewStarAmount = Star - NewStar;
        NewRank = Rank;
        NewStar = Star;
    }
    Save::MarkRecordsChanged();
}

void TournamentSave::SubtractPoint(int points, float playerPower) {
    if (IsNoRank()) return AddBattle(BattleLost, playerPower);
    Point -= std::abs(points);
    auto [rank, star] = Base::FindRankByPoint(Point);
    Rank = rank;
    Star = star;
    Point = std::max(Point, 0);
    Save::MarkRecordsChanged();
}

void TournamentSave::AddBattle(int battleResult, float playerPower) {
    Battles.push_back(battleResult);
    if (Rank == 0 && int(Battles.size()) >= Tuning().Tournament_BattleNoRank) {
        auto [rank, star] = Base::FindRankByPower(playerPower);
        Point = 0;
        RankUp(rank);
        StarUp(star);
        RecalculateRankOldUser = true;
        constexpr float MinProgressToNextStar = 0.8f, MaxProgressToNextStar = 0.9f;
        auto [currentStarPoints, nextStarPoints] = GetLastAndNextPointRequire();
        float progress = MathExtension::Random(MinProgressToNextStar, MaxProgressToNextStar);
        Point = currentStarPoints + int(progress * float(nextStarPoints - currentStarPoints));
    }
    Save::MarkRecordsChanged();
}

void TournamentSave::RankUp(int rankCount) {
    auto& ranks = Base::TournamentRank;
    if (ranks.size() == 0 || Rank >= std::prev(ranks.end())->RankId) return;  // the player already has the highest rank
    Rank += rankCount;
    if (NewRank < Rank) {
        NewRankAmount = rankCount;
        NewRank += rankCount;
        NewStar = 0;
    }
}

void TournamentSave::StarUp(int starCount) {
    Star += starCount;
    if (NewStar < Star) {
        NewStarAmount = starCount;
        NewStar += starCount;
    }
}

TournamentSave::RequiredPoints TournamentSave::GetRequiredPoints(RankStarPair rankAndStar) {
    auto getFirstPoints = [](int rankId) { return Base::Tournament[rankId].Points.at(0); };
    auto [rank, star] = rankAndStar;
    if (rank == 0) return {0, getFirstPoints(1)};
    auto& row = Base::Tournament[rank];
    int last = row.Points.at(std::min(star, row.MaxStar));
    if (star < row.MaxStar) return {last, row.Points.at(star + 1)};
    return {last, Base::Tournament.Find(rank + 1) ? getFirstPoints(rank + 1) : last};
}

void TournamentSave::Fix() {
    if (IsNoRank() || Base::Tournament.Find(Rank)) return;
    auto [rank, star] = Base::FindRankByPoint(Point);
    Rank = rank;
    Star = star;
}

void TournamentSave::Clear() {
    Battles.clear();
    Rank = Star = Point = NewRank = NewStar = NewRankAmount = NewStarAmount = 0;
}
