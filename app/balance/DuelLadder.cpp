#include "app/balance/DuelLadder.h"

#include <cmath>
#include <cstdio>

#include "app/balance/TypicalHero.h"
#include "content/arena/Tournament.h"

namespace {
struct DuelPlacement {
    RankStarPair Place;
    double TopStrength;  // strength of the highest-ranked opponents, relative to the hero
};

double GetStrength(const TournamentOpponentEntity& opponent) {
    double health = (opponent.HpRange.Min + opponent.HpRange.Max) / 2.,
           damage = (opponent.DmgRange.Min + opponent.DmgRange.Max) / 2.;
    return std::sqrt(health * damage);
}

DuelPlacement PrintPlacement(const std::string& label, const TypicalHero& hero) {
    double heroStrength = std::sqrt(hero.GetHp() * hero.GetDamage());
    RankStarPair place = Base::FindRankByPower(float(hero.GetTournamentPower()));
    double opponentStrength = GetStrength(*Base::GetOpponentByRank(place.Rank, place.Star)) / heroStrength;
    double topStrength = GetStrength(std::prev(Base::TournamentOpponent.end())->back()) / heroStrength;
    std::printf("%-14s %6.0f  %4d  %4d  %12.2f  %10.2f\n", label.c_str(), hero.GetTournamentPower(), place.Rank,
                place.Star, opponentStrength, topStrength);
    return {place, topStrength};
}

bool IsMiddleRank(int rank) { return std::abs(2 * rank - (Base::TournamentRank.size() + 1)) <= 1; }
}  // namespace

void PrintDuelBalanceReport(ConsistencyCheck& check) {
    constexpr double minTopStrengthAfterCampaign = 2, maxTopStrengthAfterMonths = 1.8;
    const ErrorLocation powerLocation{"TournamentRank", "Power"}, opponentsLocation{"TournamentOpponent", "HpRange"};
    std::printf("\nduels           power  rank  star     opponents  at the top\n");
    for (int zone : {2, 10, 20, 30, 45, 55, 69})
        PrintPlacement("zone " + std::to_string(zone), TypicalHero::CreateForZone(zone));

    const DuelPlacement afterCampaign = PrintPlacement("last zone won", TypicalHero::CreateAfterCampaign(0));
    DuelPlacement latest = afterCampaign;
    for (int days : {14, 30, 60, 90}) {
        DuelPlacement next =
            PrintPlacement(std::to_string(days) + " days later", TypicalHero::CreateAfterCampaign(days));
        check.Expect(next.Place >= latest.Place, powerLocation, "gives a stronger player a lower rank");
        latest = next;
    }
    check.Expect(IsMiddleRank(afterCampaign.Place.Rank), powerLocation,
                 "does not give a middle rank to players who have just won the last zone");
    check.Expect(latest.Place.Rank < Base::TournamentRank.size(), powerLocation,
                 "gives the last rank without victories");
    check.Expect(afterCampaign.TopStrength >= minTopStrengthAfterCampaign, opponentsLocation,
                 "players reach the top after the campaign without further progress");
    check.Expect(latest.TopStrength <= maxTopStrengthAfterMonths, opponentsLocation,
                 "players who never pay cannot reach the top");
}
