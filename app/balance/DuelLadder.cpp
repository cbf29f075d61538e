#include "app/balance/DuelLadder.h"

#include <cmath>
#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "content/arena/Tournament.h"

namespace {
// The position of a hero among the opponents in duels.
struct DuelPlacement {
    RankStarPair RankAndStar;
    double StrongestOpponent;  // strength of the highest-ranked opponent, relative to the hero
};

double GetAverage(const IntRange& range) { return (range.Min + range.Max) / 2.; }

double GetStrength(double health, double damage) { return std::sqrt(health * damage); }

double GetStrength(const TournamentOpponentEntity& opponent) {
    return GetStrength(GetAverage(opponent.HpRange), GetAverage(opponent.DmgRange));
}

const TournamentOpponentEntity& GetStrongestOpponent() {
    const std::vector<TournamentOpponentEntity>& opponentsOfHighestRank = *std::prev(Base::TournamentOpponent.end());
    return opponentsOfHighestRank.back();
}

DuelPlacement PrintPlacement(const std::string& label, const TypicalHero& hero) {
    const double power = hero.GetTournamentPower();
    const RankStarPair rankAndStar = Base::FindRankByPower(float(power));
    const TournamentOpponentEntity& opponent = *Base::GetOpponentByRank(rankAndStar.Rank, rankAndStar.Star);
    const double heroStrength = GetStrength(hero.GetHp(), hero.GetDamage());
    const double opponentStrength = GetStrength(opponent) / heroStrength;
    const double strongestOpponent = GetStrength(GetStrongestOpponent()) / heroStrength;
    std::printf("%-14s %6.0f  %4d  %4d  %12.2f  %10.2f\n", label.c_str(), power, rankAndStar.Rank, rankAndStar.Star,
                opponentStrength, strongestOpponent);
    return {.RankAndStar = rankAndStar, .StrongestOpponent = strongestOpponent};
}

bool IsMiddleRank(int rank) {
    const double middleRank = (Base::TournamentRank.size() + 1) / 2.;
    return std::abs(rank - middleRank) <= .5;
}

void CheckPlacementAfterCampaign(ConsistencyCheck& check, const DuelPlacement& placement) {
    constexpr double minStrongestOpponent = 2;
    check.Expect(IsMiddleRank(placement.RankAndStar.Rank), {.Table = "TournamentRank", .Column = "Power"},
                 "does not give a middle rank to players who have just won the last zone");
    check.Expect(placement.StrongestOpponent >= minStrongestOpponent,
                 {.Table = "TournamentOpponent", .Column = "HpRange"},
                 "players reach the top after the campaign without further progress");
}

void CheckPlacementAfterMonths(ConsistencyCheck& check, const DuelPlacement& placement) {
    constexpr double maxStrongestOpponent = 1.8;
    check.Expect(placement.RankAndStar.Rank < Base::TournamentRank.size(),
                 {.Table = "TournamentRank", .Column = "Power"}, "gives the last rank without victories");
    check.Expect(placement.StrongestOpponent <= maxStrongestOpponent,
                 {.Table = "TournamentOpponent", .Column = "HpRange"}, "players who never pay cannot reach the top");
}
}  // namespace

void PrintDuelBalanceReport(ConsistencyCheck& check) {
    std::printf("\nduels           power  rank  star     opponents  at the top\n");
    for (int zone : {2, 10, 20, 30, 45, 55, 69})
        PrintPlacement("zone " + std::to_string(zone), TypicalHero::CreateForZone(zone));

    DuelPlacement placement = PrintPlacement("last zone won", TypicalHero::CreateAfterCampaign(0));
    CheckPlacementAfterCampaign(check, placement);
    for (int days : {14, 30, 60, 90}) {
        const DuelPlacement laterPlacement =
            PrintPlacement(std::to_string(days) + " days later", TypicalHero::CreateAfterCampaign(days));
        check.Expect(laterPlacement.RankAndStar >= placement.RankAndStar,
                     {.Table = "TournamentRank", .Column = "Power"}, "gives a stronger player a lower rank");
        placement = laterPlacement;
    }
    CheckPlacementAfterMonths(check, placement);
}
