/*
 * Prints how usual heroes stand in duels at several campaign zones and up to 90 days after the
 * campaign, and checks the duel tables against these results. PrintLadder calls Meet for each
 * hero, and Meet prints one row and returns the values that the checks need. The rows after the
 * campaign must run in order of time, because each standing is compared with the one before it.
 */
#include "app/balance/Ladder.h"

#include <cmath>
#include <cstdio>

#include "app/balance/UsualHero.h"
#include "content/arena/Tournament.h"

namespace {
struct Meeting {
    RankStarPair Standing;
    double AtTop;  // how many times as strong as he the last rivals are
};

// Takes the geometric mean of average health and average damage, so doubling both doubles the
// result. Averages of 90 and 10 give 30.
double StrengthOf(const TournamentOpponentEntity& rival) {
    double health = (rival.HpRange.Min + rival.HpRange.Max) / 2., blow = (rival.DmgRange.Min + rival.DmgRange.Max) / 2.;
    return std::sqrt(health * blow);
}

// The rank follows from hero.Counted(), but the ratios compare health and damage, so 1.2 means
// rivals who are 20 % stronger.
Meeting Meet(const std::string& when, const UsualHero& hero) {
    double own = std::sqrt(hero.Hp() * hero.Dmg());
    RankStarPair standing = Base::FindRankByPower(float(hero.Counted()));
    double there = StrengthOf(*Base::GetOpponentByRank(standing.Rank, standing.Star)) / own;
    double atTop = StrengthOf(std::prev(Base::TournamentOpponent.end())->back()) / own;
    std::printf("%-14s %6.0f  %4d  %4d  %12.2f  %10.2f\n", when.c_str(), hero.Counted(), standing.Rank, standing.Star,
                there, atTop);
    return {standing, atTop};
}

// Ranks count from 1. With 9 ranks only rank 5 passes; with 10 ranks both 5 and 6 do.
bool IsInTheMiddle(int rank) { return std::abs(2 * rank - (Base::TournamentRank.size() + 1)) <= 1; }
}  // namespace

void PrintLadder(ConsistencyCheck& fit) {
    constexpr double outOfReach = 2, withinReach = 1.8;
    const ErrorLocation power{"TournamentRank", "Power"}, rivals{"TournamentOpponent", "HpRange"};
    std::printf("\nduels           power  rank  star  rivals there  at the top\n");
    for (int zone : {2, 10, 20, 30, 45, 55, 69}) Meet("zone " + std::to_string(zone), UsualHero::At(zone));

    Meeting winner = Meet("last zone won", UsualHero::After(0)), grown = winner;
    for (int days : {14, 30, 60, 90}) {
        Meeting later = Meet(std::to_string(days) + " days later", UsualHero::After(days));
        fit.Expect(later.Standing >= grown.Standing, power, "places somebody lower who has grown");
        grown = later;
    }
    fit.Expect(IsInTheMiddle(winner.Standing.Rank), power,
               "does not begin in the middle for whoever has just won the last zone");
    fit.Expect(grown.Standing.Rank < Base::TournamentRank.size(), power,
               "places somebody on the last rank, which has to be won");
    fit.Expect(winner.AtTop >= outOfReach, rivals, "the campaign alone leads to the top");
    fit.Expect(grown.AtTop <= withinReach, rivals, "the top is out of reach for somebody who never pays");
}
