#pragma once
#include "content/Loot.h"
#include "content/Range.h"
#include "content/Weights.h"
#include "content/database/Table.h"

// A rank and star in the tournament. Rank 0 means that the player is not ranked yet.
struct RankStarPair {
    int Rank = 0;
    int Star = 0;
    FIELDS(Rank, Star)
    auto operator<=>(const RankStarPair&) const = default;
};

// A rank, and the threshold for each of its stars.
struct TournamentRankEntity {
    int RankId = 0;
    int MaxStar = 0;  // 0 = players cannot reach this rank
    std::vector<int> Points;
    FIELDS(RankId, MaxStar, Points)

    bool IsReachable() const { return MaxStar != 0; }
};
struct TournamentEntity : TournamentRankEntity {
    std::string RankName;
    FIELDS_AFTER(TournamentRankEntity, RankName)
};

// The opponent for a rank and star.
struct TournamentOpponentEntity {
    int RankId = 0;
    IntRange HpRange;
    IntRange DmgRange;
    IntRange PowerRange;
    Weights EquipmentRarityRate;  // probability of each RarityEquipment
    IntRange EquipmentLevelRange;
    float PetChance = 0;   // probability of a pet; 0 to 1
    float HeroChance = 0;  // probability (0 to 1) of hero 0 instead of a random hero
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

// A round of a duel.
struct TournamentConfigEntity {
    int Round = 0;  // starts at 1
    int AbilityAmount = 0;
    int PrepareTime = 0;  // seconds
    int BattleTime = 0;
    float RarityBotAttack = 0;  // probability (0 to 1) that the bot flees instead of attacking
    FIELDS(Round, AbilityAmount, PrepareTime, BattleTime, RarityBotAttack)
};

namespace Base {
extern Table<int, TournamentEntity> Tournament;  // keyed by rank; `Points` are the points that players win in duels
extern Table<int, TournamentRankEntity> TournamentRank;  // keyed by rank; `Points` are the hero's power
// Keyed by rank; one opponent for each star.
extern Table<int, std::vector<TournamentOpponentEntity>> TournamentOpponent;
extern Table<RankStarPair, TournamentRewardEntity> TournamentReward;
extern Table<int, TournamentConfigEntity> TournamentConfig;  // keyed by round

// Return the rank and star for a number of points or for the hero's power. The lowest result is rank 1 without a star.
RankStarPair FindRankByPoint(int points);
RankStarPair FindRankByPower(float power);
// Returns the opponent for a rank and star, or nullptr if the rank or star does not exist.
const TournamentOpponentEntity* GetOpponentByRank(int rank, int star);
// Returns the rewards for a rank and star. If there is no such row, returns the rewards of rank 0.
const TournamentRewardEntity& GetRankReward(RankStarPair rankAndStar);
}  // namespace Base
