#pragma once
#include "content/Loot.h"
#include "content/Range.h"
#include "content/Weights.h"
#include "content/database/Table.h"

// Where somebody stands in the tournament. Rank 0 has none yet.
struct RankStarPair {
    int Rank = 0;
    int Star = 0;
    FIELDS(Rank, Star)
    auto operator<=>(const RankStarPair&) const = default;
};

// A rank and what each of its stars asks for.
struct TournamentRankEntity {
    int RankId = 0;
    int MaxStar = 0;  // 0: nobody gets this rank
    std::vector<int> Points;
    FIELDS(RankId, MaxStar, Points)
};
struct TournamentEntity : TournamentRankEntity {
    std::string RankName;
    FIELDS_AFTER(TournamentRankEntity, RankName)
};

// An opponent of a rank and star.
struct TournamentOpponentEntity {
    int RankId = 0;
    IntRange HpRange;
    IntRange DmgRange;
    IntRange PowerRange;
    Weights EquipmentRarityRate;  // by RarityEquipment
    IntRange EquipmentLevelRange;
    float PetChance = 0;   // 0 to 1
    float HeroChance = 0;  // 0 to 1: hero 0, otherwise any
    int StarId = 0;
    FIELDS(RankId, HpRange, DmgRange, PowerRange, EquipmentRarityRate, EquipmentLevelRange, PetChance, HeroChance,
           StarId)
};

struct TournamentRewardEntity {
    int RankId = 0;
    int StarId = 0;
    std::vector<LootData> RewardRankUp;
    std::vector<LootData> RewardVictory;
    std::vector<LootData> RewardDefeat;
    std::vector<LootData> RewardSeason;
    FIELDS(RankId, StarId, RewardRankUp, RewardVictory, RewardDefeat, RewardSeason)
};

// A round of the duel.
struct TournamentConfigEntity {
    int Round = 0;  // from 1
    int AbilityAmount = 0;
    int PrepareTime = 0;  // seconds
    int BattleTime = 0;
    float RarityBotAttack = 0;  // 0 to 1: how often the bot holds back
    FIELDS(Round, AbilityAmount, PrepareTime, BattleTime, RarityBotAttack)
};

namespace Base {
extern Table<int, TournamentEntity> Tournament;                               // by rank; Points are won in duels
extern Table<int, TournamentRankEntity> TournamentRank;                       // the same, but Points are a hero's power
extern Table<int, std::vector<TournamentOpponentEntity>> TournamentOpponent;  // by rank, for each star
extern Table<RankStarPair, TournamentRewardEntity> TournamentReward;
extern Table<int, TournamentConfigEntity> TournamentConfig;  // by round

// The standing that these points, or this power, have reached; rank 1 without a star at least.
RankStarPair FindRankByPoint(int point);
RankStarPair FindRankByPower(float power);
// The opponent of a standing, or nothing.
const TournamentOpponentEntity* GetOpponentByRank(int rank, int star);
// The rewards of a standing; those of rank 0 where it has none of its own.
const TournamentRewardEntity& GetRankReward(RankStarPair standing);
}  // namespace Base
