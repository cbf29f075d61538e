/*
 * Tests the arena and tournament tables against each other and reports each mismatch with its
 * place in the data. Thresholds are tested as two ladders, then each rank is matched with its
 * power row, opponents and rewards, and finally the arena's ranks and places are tested.
 * Conditions of the form "not required, or present" let exempt rows pass without a branch.
 */
#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/check/ConsistencyCheck.h"

namespace {
// The stars of all ranks together make one ladder.
template <class Ranks>
void FitLadder(ConsistencyCheck& fit, const Ranks& ranks, const char* table, const char* column) {
    // Lives outside the loop over ranks: if one rank ends at 200, the next must start at 201 or
    // more.
    int last = INT_MIN;
    for (auto& rank : ranks) {
        // Ranks without stars are left out of the ladder, so their thresholds can have any number
        // and order.
        if (rank.MaxStar == 0) continue;
        ErrorLocation thresholds{table, column, {{"RankId", rank.RankId}}};
        fit.Expect(int(rank.Points.size()) == rank.MaxStar + 1, thresholds, "needs one for each star from 0 up");
        for (int points : rank.Points) {
            fit.Expect(points > last, thresholds, "must rise, also from rank to rank");
            last = points;
        }
    }
}

void FitStandings(ConsistencyCheck& fit, const TournamentEntity& rank) {
    bool isRanked = rank.MaxStar > 0;
    auto* byPower = Base::TournamentRank.Find(rank.RankId);
    // A rank without stars passes even if `byPower` is null. For the others, the null test must
    // come before MaxStar is read.
    fit.Expect(!isRanked || (byPower && byPower->MaxStar == rank.MaxStar),
               {"TournamentRank", "MaxStar", {{"RankId", rank.RankId}}},
               "needs rank " + std::to_string(rank.RankId) + " with as many stars as in Tournament");
    // Includes star 0, so a rank with a MaxStar of 2 needs three rewards and three opponents.
    for (int star = 0; star <= rank.MaxStar; star++) {
        std::string standing = std::to_string(rank.RankId) + " with star " + std::to_string(star);
        fit.Expect(!isRanked || Base::GetOpponentByRank(rank.RankId, star), "TournamentOpponent",
                   "needs an opponent for rank " + standing);
        fit.Expect(Base::TournamentReward.Find({rank.RankId, star}), "TournamentReward",
                   "needs a row for rank " + standing);
    }
}

void FitPlace(ConsistencyCheck& fit, const TopPvPEntity& place) {
    ErrorLocation pay{"TopPvP", "Reward", {{"Top", place.Top}}};
    bool hasMedals = false;
    for (auto& reward : place.Reward) {
        auto* currency = reward.Currency();
        fit.Expect(currency, pay, "can be currencies only, not " + ToText(reward));
        // One medal anywhere in the list is enough, and the null test protects the access to
        // `Type`.
        hasMedals |= currency && currency->Type == CurrencyType::Medal;
    }
    bool isLast = place.Top == Base::TopPvP.size() - 1;
    fit.Expect(!isLast || hasMedals, pay, "needs medals in the last row: leaving a battle costs them");
}
}  // namespace

void CheckArenaTables(ConsistencyCheck& fit) {
    FitLadder(fit, Base::Tournament, "Tournament", "Points");
    FitLadder(fit, Base::TournamentRank, "TournamentRank", "Power");
    for (auto& rank : Base::Tournament) FitStandings(fit, rank);
    // If even the lowest minimum is above 0, the lookup still returns that first row, and its Rank
    // shows the gap.
    fit.Expect(Base::GetRankForPoints(0).Rank <= 0, "RankPvP", "needs a row for 0 points");
    for (auto& place : Base::TopPvP) FitPlace(fit, place);
}
