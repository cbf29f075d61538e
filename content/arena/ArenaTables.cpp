/*
 * Defines the arena and tournament tables and the lookups on them. Two tables take their rows
 * through functions: one groups opponents into a list for each rank, the other rejects a second
 * reward for the same rank and star. The lookups by points, power or season rank stop at the first
 * threshold that decides, so they need rows in ascending order. A rank and star found this way can
 * then serve as the key for an opponent or a reward.
 */
#include "content/arena/Arena.h"
#include "content/arena/Bot.h"
#include "content/arena/Tournament.h"
#include "engine/base/Format.h"
#include "framework/Draws.h"

namespace {
void AddOpponent(Rows<int, std::vector<TournamentOpponentEntity>>& ranks, TournamentOpponentEntity&& opponent) {
    // The position in the list serves as the star in GetOpponentByRank, so the rows of a rank must
    // come in order of stars, from 0 up.
    ranks.GetOrAdd(opponent.RankId, {}).push_back(std::move(opponent));
}
void AddReward(Rows<RankStarPair, TournamentRewardEntity>& rewards, TournamentRewardEntity&& reward) {
    RankStarPair rankAndStar{reward.RankId, reward.StarId};
    if (rewards.Find(rankAndStar))
        throw std::invalid_argument(Format("rank {0} with star {1} is duplicated", reward.RankId, reward.StarId));
    rewards.GetOrAdd(rankAndStar, std::move(reward));
}

// Returns the highest rank and star whose threshold `value` has reached. Depending on the table, `value` and the
// thresholds are points or the hero's power.
template <class Ranks>
RankStarPair FindRank(const Ranks& ranks, float value) {
    constexpr RankStarPair lowestRank{.Rank = 1, .Star = 0};
    RankStarPair reachedRank = lowestRank;
    for (const auto& rank : ranks) {
        if (!rank.IsReachable()) continue;
        const auto& thresholdsOfStars = rank.Points;
        for (int star = 0; star < int(thresholdsOfStars.size()); star++) {
            // If rank 1 has the thresholds 0, 100 and 200, a value of 150 stops at 200 and returns
            // rank 1 with star 1. A value below the very first threshold returns `lowestRank`.
            if (value < float(thresholdsOfStars[star])) return reachedRank;
            reachedRank = {.Rank = rank.RankId, .Star = star};
        }
    }
    return reachedRank;
}
}  // namespace

namespace Base {
Table<BotType, BotEntity> Bot{"Bot", &BotEntity::Type};
ListTable<BotNameEntity> BotName{"BotName"};
Table<int, RankPvPEntity> RankPvP{"RankPvP", &RankPvPEntity::Id};
Table<int, TopPvPEntity> TopPvP{"TopPvP", &TopPvPEntity::Top};
ListTable<RewardSesonEntity> RewardSeson{"RewardSeson"};
Table<int, WavePvpEntity> ZonePvp{"ZonePvp", &WavePvpEntity::Id};
Table<int, TournamentEntity> Tournament{"Tournament", &TournamentEntity::RankId};
Table<int, TournamentRankEntity> TournamentRank{"TournamentRank", &TournamentRankEntity::RankId};
Table<int, std::vector<TournamentOpponentEntity>> TournamentOpponent{"TournamentOpponent", AddOpponent};
Table<RankStarPair, TournamentRewardEntity> TournamentReward{"TournamentReward", AddReward};
Table<int, TournamentConfigEntity> TournamentConfig{"TournamentConfig", &TournamentConfigEntity::Round};

// Needs at least one name, because the upper bound is the last index.
const std::string& GetRandomBotName() { return BotName[MathExtension::Random(0, BotName.size() - 1)].BotName; }

const RankPvPEntity& GetRankForPoints(int points) {
    // The first row is the fallback, so the table must not be empty.
    const RankPvPEntity* reached = &*RankPvP.begin();
    for (auto& rank : RankPvP) {
        if (rank.Rank > points) break;
        reached = &rank;
    }
    return *reached;
}

std::vector<LootData> GetSeasonReward(int rank) {
    if (rank < 1) return {};
    // `Top` is exclusive: with 2 and 11, rank 1 gets the first reward and ranks 2 to 10 get the
    // second.
    for (auto& reward : RewardSeson)
        if (reward.Top > rank) return reward.Reward;
    return RewardSeson[RewardSeson.size() - 1].Reward;
}

// The points are compared as float, which holds whole numbers exactly up to 16,777,216.
RankStarPair FindRankByPoint(int points) { return FindRank(Tournament, float(points)); }
RankStarPair FindRankByPower(float power) { return FindRank(TournamentRank, power); }

const TournamentOpponentEntity* GetOpponentByRank(int rank, int star) {
    const std::vector<TournamentOpponentEntity>* opponents = TournamentOpponent.Find(rank);
    const bool exists = opponents && star >= 0 && star < int(opponents->size());
    return exists ? &(*opponents)[star] : nullptr;
}

const TournamentRewardEntity& GetRankReward(RankStarPair rankAndStar) {
    constexpr RankStarPair unranked{.Rank = 0, .Star = 0};
    const TournamentRewardEntity* reward = TournamentReward.Find(rankAndStar);
    // The fallback relies on a row for rank 0 with star 0.
    return reward ? *reward : TournamentReward[unranked];
}
}  // namespace Base
