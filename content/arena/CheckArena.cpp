#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/check/ConsistencyCheck.h"

namespace {
// Checks that the thresholds increase with each star and each rank.
template <class Ranks>
void CheckThresholds(ConsistencyCheck& check, const Ranks& ranks, const char* table, const char* column) {
    int previousPoints = INT_MIN;
    for (auto& rank : ranks) {
        if (rank.MaxStar == 0) continue;
        ErrorLocation thresholds{table, column, {{"RankId", rank.RankId}}};
        check.Expect(int(rank.Points.size()) == rank.MaxStar + 1, thresholds,
                     "needs a value for each star from 0 to MaxStar");
        for (int points : rank.Points) {
            check.Expect(points > previousPoints, thresholds, "must rise, also from rank to rank");
            previousPoints = points;
        }
    }
}

void CheckRankRows(ConsistencyCheck& check, const TournamentEntity& rank) {
    bool isRanked = rank.MaxStar > 0;
    auto* byPower = Base::TournamentRank.Find(rank.RankId);
    check.Expect(!isRanked || (byPower && byPower->MaxStar == rank.MaxStar),
                 {"TournamentRank", "MaxStar", {{"RankId", rank.RankId}}},
                 "needs rank " + std::to_string(rank.RankId) + " with as many stars as in Tournament");
    for (int star = 0; star <= rank.MaxStar; star++) {
        std::string rankAndStar = std::to_string(rank.RankId) + " with star " + std::to_string(star);
        check.Expect(!isRanked || Base::GetOpponentByRank(rank.RankId, star), "TournamentOpponent",
                     "needs an opponent for rank " + rankAndStar);
        check.Expect(Base::TournamentReward.Find({rank.RankId, star}), "TournamentReward",
                     "needs a row for rank " + rankAndStar);
    }
}

void CheckPlace(ConsistencyCheck& check, const TopPvPEntity& place) {
    ErrorLocation rewardLocation{"TopPvP", "Reward", {{"Top", place.Top}}};
    bool hasMedals = false;
    for (auto& reward : place.Reward) {
        auto* currency = reward.AsCurrency();
        check.Expect(currency, rewardLocation, "can only contain currencies, not " + ToText(reward));
        hasMedals |= currency && currency->Type == CurrencyType::Medal;
    }
    bool isLast = place.Top == Base::TopPvP.size() - 1;
    check.Expect(!isLast || hasMedals, rewardLocation, "needs medals in the last row: leaving a battle costs them");
}
}  // namespace

void CheckArenaTables(ConsistencyCheck& check) {
    CheckThresholds(check, Base::Tournament, "Tournament", "Points");
    CheckThresholds(check, Base::TournamentRank, "TournamentRank", "Power");
    for (auto& rank : Base::Tournament) CheckRankRows(check, rank);
    check.Expect(Base::GetRankForPoints(0).Rank <= 0, "RankPvP", "needs a row for 0 points");
    for (auto& place : Base::TopPvP) CheckPlace(check, place);
}
