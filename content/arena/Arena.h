#pragma once
#include "content/Loot.h"
#include "content/Weights.h"
#include "content/database/Table.h"

// The strength of the opponents for players with at least `Rank` points.
struct RankPvPEntity {
    int Rank = 0;        // minimum points
    Weights TypeChance;  // probability of each BotType
    int HpMin = 0;
    int HpMax = 0;
    int DamageMin = 0;
    int DamageMax = 0;
    int CountAbilityMin = 0;
    int CountAbilityMax = 0;
    float HeroChance = 0;  // probability (0 to 1) of a random hero instead of hero 0
    int PowerRangeMin = 0;
    int PowerRangeMax = 0;
    int Id = 0;
    float HpBonus = 0;  // multiplies the monsters' health by 1 + HpBonus
    float DmgBonus = 0;
    float petChance = 0;  // probability of a pet; 0 to 1
    FIELDS(Rank, TypeChance, HpMin, HpMax, DamageMin, DamageMax, CountAbilityMin, CountAbilityMax, HeroChance,
           PowerRangeMin, PowerRangeMax, Id, HpBonus, DmgBonus, petChance)
};

// The rewards and bonuses for a player's rank in the current arena battle.
struct TopPvPEntity {
    int Top = 0;  // rank; 0 = the leader
    std::vector<LootData> Reward;
    float BonusExp = 0;  // multiplies experience by 1 + BonusExp
    float BonusSpeed = 0;
    float BonusHit = 0;  // multiplies the damage taken by 1 + BonusHit
    float BonusDropHp = 0;
    FIELDS(Top, Reward, BonusExp, BonusSpeed, BonusHit, BonusDropHp)
};

// The reward for a player's rank at the end of the season.
struct RewardSesonEntity {
    int Top = 0;  // first rank that no longer gets this reward
    std::vector<LootData> Reward;
    FIELDS(Top, Reward)
};

// A group of monsters that spawns repeatedly during the whole battle.
struct WavePvpEntity {
    int Id = 0;
    int MaxAmount = 0;
    float Delay = 0;           // seconds
    std::vector<int> IdEnemy;  // IDs of enemies; each spawn selects one of them randomly
    float IntervalSpawn = 0;
    FIELDS(Id, MaxAmount, Delay, IdEnemy, IntervalSpawn)
};

namespace Base {
extern Table<int, RankPvPEntity> RankPvP;
extern Table<int, TopPvPEntity> TopPvP;
extern ListTable<RewardSesonEntity> RewardSeson;
extern Table<int, WavePvpEntity> ZonePvp;

// Returns the last row whose points the player has reached, or the first row if the player has reached none.
const RankPvPEntity& GetRankForPoints(int points);
// Returns the season's reward for a rank, starting at 1. Returns an empty list if `rank` is less than 1.
std::vector<LootData> GetSeasonReward(int rank);
}  // namespace Base
