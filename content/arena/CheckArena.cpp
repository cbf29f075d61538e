/*
 * Checks that the arena and tournament tables fit together, and reports each broken rule with its
 * table and, where known, its column and row. It first checks the two ladders of thresholds, for
 * points and for power. Then it goes through the ranks and looks up the opponent and reward of
 * each star with the tables' own lookups. Last come the arena's row for 0 points and the rewards
 * for each place.
 */
#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/check/ConsistencyCheck.h"

namespace {
// Checks that the thresholds increase with each star and each rank.
template <class Ranks>
void CheckThresholds(ConsistencyCheck& check, const Ranks& ranks, const char* table, const char* column) {
    // Kept across ranks, so that the first threshold of a rank is compared with the last one of
    // the rank before. INT_MIN lets the ladder start at 0 or below.
    int previousThreshold = INT_MIN;
    for (const auto& rank : ranks) {
        if (!rank.IsReachable()) continue;
        const ErrorLocation location{.Table = table, .Column = column, .Row = {{"RankId", rank.RankId}}};
        // With a MaxStar of 3, the rank needs 4 values, for stars 0 to 3.
        const int thresholdCount = rank.MaxStar + 1;  // one for each star, and one for the rank without a star
        check.Expect(int(rank.Points.size()) == thresholdCount, location,
                     "needs a value for each star from 0 to MaxStar");
        for (int threshold : rank.Points) {
            check.Expect(threshold > previousThreshold, location,
                         "each value must be higher than the previous one, including those of lower ranks");
            previousThreshold = threshold;
        }
    }
}

void CheckPowerOfRank(ConsistencyCheck& check, const TournamentEntity& rank) {
    const TournamentRankEntity* powerRow = Base::TournamentRank.Find(rank.RankId);
    // The row must exist before its stars can be compared, so a missing row and a different
    // MaxStar give the same error.
    const bool hasSameStars = powerRow && powerRow->MaxStar == rank.MaxStar;
    check.Expect(hasSameStars, {.Table = "TournamentRank", .Column = "MaxStar", .Row = {{"RankId", rank.RankId}}},
                 "needs rank " + std::to_string(rank.RankId) + " with as many stars as in Tournament");
}

// Checks that TournamentOpponent and TournamentReward have a row for each star of the rank.
void CheckRank(ConsistencyCheck& check, const TournamentEntity& rank) {
    // A rank with a MaxStar of 0 needs no opponent and no row for power, but the loop still runs
    // once and requires its reward for star 0.
    const bool hasDuels = rank.MaxStar > 0;
    if (hasDuels) CheckPowerOfRank(check, rank);
    for (int star = 0; star <= rank.MaxStar; star++) {
        const std::string rankAndStar = std::to_string(rank.RankId) + " with star " + std::to_string(star);
        if (hasDuels)
            check.Expect(Base::GetOpponentByRank(rank.RankId, star), {.Table = "TournamentOpponent"},
                         "needs an opponent for rank " + rankAndStar);
        check.Expect(Base::TournamentReward.Find({rank.RankId, star}), {.Table = "TournamentReward"},
                     "needs a row for rank " + rankAndStar);
    }
}

// AsCurrency() gives null for a reward that is not a currency, which therefore does not count as a
// medal.
bool IsMedal(const LootData& reward) {
    const CurrencyData* currency = reward.AsCurrency();
    return currency && currency->Type == CurrencyType::Medal;
}

void CheckRewardsOfPlace(ConsistencyCheck& check, const TopPvPEntity& place) {
    const ErrorLocation location{.Table = "TopPvP", .Column = "Reward", .Row = {{"Top", place.Top}}};
    for (const LootData& reward : place.Reward)
        check.Expect(reward.AsCurrency(), location, "can only contain currencies, not " + ToText(reward));
    // Places count from 0, so in a table of 10 rows the last place has a `Top` of 9.
    const bool isLastPlace = place.Top == Base::TopPvP.size() - 1;
    if (isLastPlace)
        check.Expect(std::ranges::any_of(place.Reward, IsMedal), location,
                     "needs medals in the last row: leaving a battle costs them");
}
}  // namespace

void CheckArenaTables(ConsistencyCheck& check) {
    CheckThresholds(check, Base::Tournament, "Tournament", "Points");
    CheckThresholds(check, Base::TournamentRank, "TournamentRank", "Power");
    for (const TournamentEntity& rank : Base::Tournament) CheckRank(check, rank);
    // GetRankForPoints falls back to the first row when no minimum is reached, so a minimum above
    // 0 in its result means that no row covers 0 points.
    check.Expect(Base::GetRankForPoints(0).Rank <= 0, {.Table = "RankPvP"}, "needs a row for 0 points");
    for (const TopPvPEntity& place : Base::TopPvP) CheckRewardsOfPlace(check, place);
}
