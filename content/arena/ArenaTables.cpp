#include "content/arena/Arena.h"
#include "content/arena/Bot.h"
#include "content/arena/Tournament.h"
#include "engine/base/Format.h"
#include "framework/Draws.h"

namespace {
void AddOpponent(Rows<int, std::vector<TournamentOpponentEntity>>& ranks, TournamentOpponentEntity&& opponent) {
    ranks.Add(opponent.RankId, {}).push_back(std::move(opponent));
}
void AddReward(Rows<RankStarPair, TournamentRewardEntity>& rewards, TournamentRewardEntity&& reward) {
    RankStarPair rankAndStar{reward.RankId, reward.StarId};
    if (rewards.Find(rankAndStar))
        throw std::invalid_argument(Format("rank {0} with star {1} is duplicated", reward.RankId, reward.StarId));
    rewards.Add(rankAndStar, std::move(reward));
}

// Returns the highest rank and star whose threshold `value` has reached.
template <class Ranks>
RankStarPair FindRank(const Ranks& ranks, float value) {
    RankStarPair found{1, 0};
    for (auto& rank : ranks) {
        if (rank.MaxStar == 0) continue;
        for (int star = 0; star < int(rank.Points.size()); star++) {
            if (float(rank.Points[star]) > value) return found;
            found = {rank.RankId, star};
        }
    }
    return found;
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

const std::string& GetRandomBotName() { return BotName[MathExtension::Random(0, BotName.size() - 1)].BotName; }

const RankPvPEntity& GetRankForPoints(int points) {
    const RankPvPEntity* reached = &*RankPvP.begin();
    for (auto& rank : RankPvP) {
        if (rank.Rank > points) break;
        reached = &rank;
    }
    return *reached;
}

std::vector<LootData> GetSeasonReward(int rank) {
    if (rank < 1) return {};
    for (auto& reward : RewardSeson)
        if (reward.Top > rank) return reward.Reward;
    return RewardSeson[RewardSeson.size() - 1].Reward;
}

RankStarPair FindRankByPoint(int points) { return FindRank(Tournament, float(points)); }
RankStarPair FindRankByPower(float power) { return FindRank(TournamentRank, power); }

const TournamentOpponentEntity* GetOpponentByRank(int rank, int star) {
    auto* opponents = TournamentOpponent.Find(rank);
    return opponents && star >= 0 && star < int(opponents->size()) ? &(*opponents)[star] : nullptr;
}

const TournamentRewardEntity& GetRankReward(RankStarPair rankAndStar) {
    auto* reward = TournamentReward.Find(rankAndStar);
    return reward ? *reward : TournamentReward[{0, 0}];
}
}  // namespace Base
