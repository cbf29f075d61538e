/*
 * Holds four arena tables and finds the row for a player's points or season rank by stopping at
 * the first deciding threshold, so the rows must be in ascending order.
 */
#include "content/arena/Arena.h"

namespace Base {
Table<int, RankPvPEntity> RankPvP{"RankPvP", &RankPvPEntity::Id};
Table<int, TopPvPEntity> TopPvP{"TopPvP", &TopPvPEntity::Top};
ListTable<RewardSesonEntity> RewardSeson{"RewardSeson"};
Table<int, WavePvpEntity> ZonePvp{"ZonePvp", &WavePvpEntity::Id};

const RankPvPEntity& GetRankForPoints(int points) {
    const RankPvPEntity* reached = &*RankPvP.begin();
    for (const RankPvPEntity& row : RankPvP) {
        const int minPoints = row.Rank;
        // With minimums of 0, 100 and 300, 150 points stop at 300 and return the row for 100.
        if (points < minPoints) break;
        reached = &row;
    }
    return *reached;
}

std::vector<LootData> GetSeasonReward(int rank) {
    if (rank < 1) return {};
    for (const RewardSesonEntity& row : RewardSeson) {
        const int firstRankWithoutReward = row.Top;
        if (rank < firstRankWithoutReward) return row.Reward;
    }
    return RewardSeson[RewardSeson.size() - 1].Reward;  // for all others
}
}  // namespace Base
