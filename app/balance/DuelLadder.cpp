// Checks whether opponents in duels are as strong as a typical player. After the campaign, the player should be in the
// middle of the ranking, and reach the top only some months later.
#include "app/balance/DuelLadder.h"

#include <cmath>
#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "content/arena/Tournament.h"

namespace {
// This check assumes that good players win against opponents who are up to this many times as strong as their hero.
constexpr double BeatableRatio = 1.8;

// The position of a hero among the opponents in duels.
struct DuelPlacement {
    std::string Moment;  // in the player's progress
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

DuelPlacement GetPlacement(const std::string& moment, const TypicalHero& hero) {
    const double power = hero.GetTournamentRankingPower();
    const RankStarPair rankAndStar = Base::FindRankByPower(float(power));
    const TournamentOpponentEntity& opponent = *Base::GetOpponentByRank(rankAndStar.Rank, rankAndStar.Star);
    const double heroStrength = GetStrength(hero.GetHp(), hero.GetDamage());
    return {.Moment = moment,
            .Power = power,
            .RankAndStar = rankAndStar,
            .OpponentRatio = GetStrength(opponent) / heroStrength,
            .TopOpponentRatio = GetStrength(GetTopOpponent()) / heroStrength};
}

std::vector<DuelPlacement> GetPlacementsDuringCampaign() {
    std::vector<DuelPlacement> placements;
    for (int zone : {2, 10, 20, 30, 45, 55, 69})
        placements.push_back(GetPlacement("zone " + std::to_string(zone), TypicalHero::CreateForZone(zone)));
    return placements;
}

std::vector<DuelPlacement> GetPlacementsAfterCampaign() {
    std::vector<DuelPlacement> placements{GetPlacement("last zone won", TypicalHero::CreateAfterCampaign(0))};
    for (int dayCount : {14, 30, 60, 90})
        placements.push_back(
            GetPlacement(std::to_string(dayCount) + " days later", TypicalHero::CreateAfterCampaign(dayCount)));
    return placements;
}

void PrintTable(const std::vector<DuelPlacement>& duringCampaign, const std::vector<DuelPlacement>& afterCampaign) {
    std::printf("\nduels           power  rank  star     opponents  at the top\n");
    for (const auto& placements : {duringCampaign, afterCampaign})
        for (const DuelPlacement& placement : placements)
            std::printf("%-14s %6.0f  %4d  %4d  %12.2f  %10.2f\n", placement.Moment.c_str(), placement.Power,
                        placement.RankAndStar.Rank, placement.RankAndStar.Star, placement.OpponentRatio,
                        placement.TopOpponentRatio);
}

bool IsMiddleRank(int rank) {
    const double middleRank = (Base::TournamentRank.size() + 1) / 2.;
    return std::abs(rank - middleRank) <= .5;
}

void CheckPlacementAfterCampaign(ConsistencyCheck& check, const DuelPlacement& placement) {
    constexpr double minTopOpponentRatio = 2;  // clearly above `BeatableRatio`, so that players need more progress
    check.Expect(IsMiddleRank(placement.RankAndStar.Rank), {.Table = "TournamentRank", .Column = "Power"},
                 "does not give a middle rank to players who have just won the last zone");
    check.Expect(placement.TopOpponentRatio >= minTopOpponentRatio,
                 {.Table = "TournamentOpponent", .Column = "HpRange"},
                 "players reach the top after the campaign without further progress");
}

void CheckPlacementAfterMonths(ConsistencyCheck& check, const DuelPlacement& placement) {
    check.Expect(placement.RankAndStar.Rank < Base::TournamentRank.size(),
                 {.Table = "TournamentRank", .Column = "Power"}, "gives the last rank without victories");
    check.Expect(placement.TopOpponentRatio <= BeatableRatio, {.Table = "TournamentOpponent", .Column = "HpRange"},
                 "players who never pay cannot reach the top");
}

void CheckOrder(ConsistencyCheck& check, const std::vector<DuelPlacement>& placements) {
    for (size_t i = 1; i < placements.size(); i++)
        check.Expect(placements[i].RankAndStar >= placements[i - 1].RankAndStar,
                     {.Table = "TournamentRank", .Column = "Power"}, "gives a stronger player a lower rank");
}
}  // namespace

void PrintAndCheckDuels(ConsistencyCheck& check) {
    const std::vector<DuelPlacement> placements = GetPlacementsAfterCampaign();
    const DuelPlacement &rightAfterCampaign = placements.front(), &someMonthsLater = placements.back();
    PrintTable(GetPlacementsDuringCampaign(), placements);
    CheckPlacementAfterCampaign(check, rightAfterCampaign);
    CheckOrder(check, placements);
    CheckPlacementAfterMonths(check, someMonthsLater);
}
