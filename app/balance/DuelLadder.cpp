// Checks the strength of opponents in duels against that of typical players at different times.
#include "app/balance/DuelLadder.h"

#include <cmath>
#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "content/arena/Tournament.h"

namespace {
// The position of a hero among the opponents in duels.
struct DuelPlacement {
    double Power;
    RankStarPair RankAndStar;
    // The strength of an opponent divided by the hero's strength.
    double OpponentRatio;     // for the opponent of the same rank and star
    double TopOpponentRatio;  // for the highest-ranked opponent
};

double GetAverage(const IntRange& range) { return (range.Min + range.Max) / 2.; }

// Returns a single number for comparisons. A fighter with twice the health and twice the damage is twice as strong.
double GetStrength(double health, double damage) { return std::sqrt(health * damage); }

double GetStrength(const TournamentOpponentEntity& opponent) {
    return GetStrength(GetAverage(opponent.HpRange), GetAverage(opponent.DmgRange));
}

const TournamentOpponentEntity& GetTopOpponent() {
    const std::vector<TournamentOpponentEntity>& opponentsOfHighestRank = *std::prev(Base::TournamentOpponent.end());
    return opponentsOfHighestRank.back();
}

DuelPlacement GetPlacement(const TypicalHero& hero) {
    const double power = hero.GetTournamentRankingPower();
    const RankStarPair rankAndStar = Base::FindRankByPower(float(power));
    const TournamentOpponentEntity& opponent = *Base::GetOpponentByRank(rankAndStar.Rank, rankAndStar.Star);
    const double heroStrength = GetStrength(hero.GetHp(), hero.GetDamage());
    return {.Power = power,
            .RankAndStar = rankAndStar,
            .OpponentRatio = GetStrength(opponent) / heroStrength,
            .TopOpponentRatio = GetStrength(GetTopOpponent()) / heroStrength};
}

void PrintHeader() { std::printf("\nduels           power  rank  star     opponents  at the top\n"); }

void PrintPlacement(const std::string& label, const DuelPlacement& placement) {
    std::printf("%-14s %6.0f  %4d  %4d  %12.2f  %10.2f\n", label.c_str(), placement.Power, placement.RankAndStar.Rank,
                placement.RankAndStar.Star, placement.OpponentRatio, placement.TopOpponentRatio);
}

bool IsMiddleRank(int rank) {
    const double middleRank = (Base::TournamentRank.size() + 1) / 2.;
    return std::abs(rank - middleRank) <= .5;
}

void CheckPlacementAfterCampaign(ConsistencyCheck& check, const DuelPlacement& placement) {
    constexpr double minTopOpponentRatio = 2;
    check.Expect(IsMiddleRank(placement.RankAndStar.Rank), {.Table = "TournamentRank", .Column = "Power"},
                 "does not give a middle rank to players who have just won the last zone");
    check.Expect(placement.TopOpponentRatio >= minTopOpponentRatio,
                 {.Table = "TournamentOpponent", .Column = "HpRange"},
                 "players reach the top after the campaign without further progress");
}

void CheckPlacementAfterMonths(ConsistencyCheck& check, const DuelPlacement& placement) {
    constexpr double maxTopOpponentRatio = 1.8;
    check.Expect(placement.RankAndStar.Rank < Base::TournamentRank.size(),
                 {.Table = "TournamentRank", .Column = "Power"}, "gives the last rank without victories");
    check.Expect(placement.TopOpponentRatio <= maxTopOpponentRatio,
                 {.Table = "TournamentOpponent", .Column = "HpRange"}, "players who never pay cannot reach the top");
}

void PrintPlacementsDuringCampaign() {
    constexpr int exampleZones[] = {2, 10, 20, 30, 45, 55, 69};
    for (int zone : exampleZones)
        PrintPlacement("zone " + std::to_string(zone), GetPlacement(TypicalHero::CreateForZone(zone)));
}
}  // namespace

void CheckDuelBalance(ConsistencyCheck& check) {
    PrintHeader();
    PrintPlacementsDuringCampaign();
    const DuelPlacement placementAfterCampaign = GetPlacement(TypicalHero::CreateAfterCampaign(0));
    PrintPlacement("last zone won", placementAfterCampaign);
    CheckPlacementAfterCampaign(check, placementAfterCampaign);

    DuelPlacement latestPlacement = placementAfterCampaign;
    for (int dayCount : {14, 30, 60, 90}) {
        const DuelPlacement placement = GetPlacement(TypicalHero::CreateAfterCampaign(dayCount));
        PrintPlacement(std::to_string(dayCount) + " days later", placement);
        check.Expect(placement.RankAndStar >= latestPlacement.RankAndStar,
                     {.Table = "TournamentRank", .Column = "Power"}, "gives a stronger player a lower rank");
        latestPlacement = placement;
    }
    CheckPlacementAfterMonths(check, latestPlacement);
}
