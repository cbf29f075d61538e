/*
 * Defines the tournament tables and turns points or hero power into a rank and star, which in turn
 * select an opponent or a reward. Both searches share one template that walks the thresholds
 * upward and remembers the last one reached. Opponents are stored as a list for each rank and
 * found by position, while rewards are keyed by the pair of rank and star.
 */
#include "content/arena/Tournament.h"

#include "engine/base/Format.h"

namespace {
void AddOpponent(Rows<int, std::vector<TournamentOpponentEntity>>& ranks, TournamentOpponentEntity&& opponent) {
    // The order of the rows decides which star an opponent belongs to. StarId is not used for
    // this.
    ranks.GetOrAdd(opponent.RankId, {}).push_back(std::move(opponent));
}

void AddReward(Rows<RankStarPair, TournamentRewardEntity>& rewards, TournamentRewardEntity&& reward) {
    RankStarPair rankAndStar{reward.RankId, reward.StarId};
    // Loading stops with an exception here, so each rank and star has exactly one reward.
    if (rewards.Find(rankAndStar))
        throw std::invalid_argument(Format("rank {0} with star {1} is duplicated", reward.RankId, reward.StarId));
    rewards.GetOrAdd(rankAndStar, std::move(reward));
}

// Returns the highest rank and star whose threshold `value` has reached. In the table of duels, `value` and the
// thresholds are points. In the other table, they are the hero's power, although the field is also called `Points`.
template <class Ranks>
RankStarPair FindRank(const Ranks& ranks, float value) {
    RankStarPair reachedRank{.Rank = 1, .Star = 0};
    for (const auto& rank : ranks) {
        // An unreachable rank must be skipped, or its thresholds could end the search early or be
        // returned as a result.
        if (!rank.IsReachable()) continue;
        for (int star = 0; star < int(rank.Points.size()); star++) {
            // Stopping here is only right if thresholds rise across all ranks. With 0 and 100 for
            // rank 1 and 200 for rank 2, a value of 200 already gives rank 2 with star 0.
            if (value < float(rank.Points[star])) return reachedRank;
            reachedRank = {.Rank = rank.RankId, .Star = star};
        }
    }
    return reachedRank;
}
}  // namespace

namespace Base {
Table<int, TournamentEntity> Tournament{"Tournament", &TournamentEntity::RankId};
Table<int, TournamentRankEntity> TournamentRank{"TournamentRank", &TournamentRankEntity::RankId};
Table<int, std::vector<TournamentOpponentEntity>> TournamentOpponent{"TournamentOpponent", AddOpponent};
Table<RankStarPair, TournamentRewardEntity> TournamentReward{"TournamentReward", AddReward};
Table<int, TournamentConfigEntity> TournamentConfig{"TournamentConfig", &TournamentConfigEntity::Round};

RankStarPair FindRankByPoint(int points) { return FindRank(Tournament, float(points)); }
RankStarPair FindRankByPower(float power) { return FindRank(TournamentRank, power); }

const TournamentOpponentEntity* GetOpponentByRank(int rank, int star) {
    const std::vector<TournamentOpponentEntity>* opponents = TournamentOpponent.Find(rank);
    // Rejects a negative star as well as one past the end, so the index below is valid.
    const bool exists = opponents && star >= 0 && star < int(opponents->size());
    return exists ? &(*opponents)[star] : nullptr;
}

const TournamentRewardEntity& GetRankReward(RankStarPair rankAndStar) {
    constexpr RankStarPair unranked{.Rank = 0, .Star = 0};
    const TournamentRewardEntity* reward = TournamentReward.Find(rankAndStar);
    // The row for rank 0 with star 0 must exist, since it stands in for each missing pair.
    return reward ? *reward : TournamentReward[unranked];
}
}  // namespace Base
