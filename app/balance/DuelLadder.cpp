#include "app/balance/DuelLadder.h"

#include <cmath>
#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "content/arena/Tournament.h"

namespace {
struct Meeting {
    RankStarPair Standing;
    double AtTop;  // strength of the highest-ranked opponents, relative to the hero
};

double StrengthOf(const TournamentOpponentEntity& rival) {
    double health = (rival.HpRange.Min + rival.HpRange.Max) / 2., blow = (rival.DmgRange.Min + rival.DmgRange.Max) / 2.;
    return std::sqrt(health * blow);
}

Meeting Meet(const std::string& when, const TypicalHero& hero) {
    double own = std::sqrt(hero.GetHp() * hero.GetDamage());
    RankStarPair standing = Base::FindRankByPower(float(hero.GetTournamentPower()));
    double there = StrengthOf(*Base::GetOpponentByRank(standing.Rank, standing.Star)) / own;
    double atTop = StrengthOf(std::prev(Base::TournamentOpponent.end())->back()) / own;
    std::printf("%-14s %6.0f  %4d  %4d  %12.2f  %10.2f\n", when.c_str(), hero.GetTournamentPower(), standing.Rank,
                standing.Star, there, atTop);
    return {standing, atTop};
}

bool IsInTheMiddle(int rank) { return std::abs(2 * rank - (Base::TournamentRank.size() + 1)) <= 1; }
}  // namespace

void PrintDuelLadder(ConsistencyCheck& check) {
    constexpr double outOfReach = 2, withinReach = 1.8;
    const ErrorLocation power{"TournamentRank", "Power"}, rivals{"TournamentOpponent", "HpRange"};
    std::printf("\nduels           power  rank  star  rivals there  at the top\n");
    for (int zone : {2, 10, 20, 30, 45, 55, 69}) Meet("zone " + std::to_string(zone), TypicalHero::CreateForZone(zone));

    Meeting winner = Meet("last zone won", TypicalHero::CreateAfterLastZone(0)), grown = winner;
    for (int days : {14, 30, 60, 90}) {
        Meeting later = Meet(std::to_string(days) + " days later", TypicalHero::CreateAfterLastZone(days));
        check.Expect(later.Standing >= grown.Standing, power, "places somebody lower who has grown");
        grown = later;
    }
    check.Expect(IsInTheMiddle(winner.Standing.Rank), power,
                 "does not begin in the middle for whoever has just won the last zone");
    check.Expect(grown.Standing.Rank < Base::TournamentRank.size(), power,
                 "places somebody on the last rank, which has to be won");
    check.Expect(winner.AtTop >= outOfReach, rivals, "the campaign alone leads to the top");
    check.Expect(grown.AtTop <= withinReach, rivals, "the top is out of reach for somebody who never pays");
}
