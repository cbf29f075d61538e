#pragma once
#include "content/Loot.h"
#include "content/Weights.h"
#include "content/database/Table.h"

// How strong the opponents are for a player of so many points.
struct RankPvPEntity {
    int Rank = 0;        // the points from which it counts
    Weights TypeChance;  // by BotType
    int HpMin = 0;
    int HpMax = 0;
    int DamageMin = 0;
    int DamageMax = 0;
    int CountAbilityMin = 0;
    int CountAbilityMax = 0;
    float HeroChance = 0;  // 0 to 1: any hero, otherwise hero 0
    int PowerRangeMin = 0;
    int PowerRangeMax = 0;
    int Id = 0;
    float HpBonus = 0;  // the monsters' health x (1 + HpBonus)
    float DmgBonus = 0;
    float petChance = 0;  // 0 to 1
    FIELDS(Rank, TypeChance, HpMin, HpMax, DamageMin, DamageMax, CountAbilityMin, CountAbilityMax, HeroChance,
           PowerRangeMin, PowerRangeMax, Id, HpBonus, DmgBonus, petChance)
};

// What a place in the running battle brings.
struct TopPvPEntity {
    int Top = 0;  // from 0, the leader's
    std::vector<LootData> Reward;
    float BonusExp = 0;  // x (1 + BonusExp)
    float BonusSpeed = 0;
    float BonusHit = 0;  // of the damage taken
    float BonusDropHp = 0;
    FIELDS(Top, Reward, BonusExp, BonusSpeed, BonusHit, BonusDropHp)
};

// What a place in the season brings.
struct RewardSesonEntity {
    int Top = 0;
    std::vector<LootData> Reward;
    FIELDS(Top, Reward)
};

// Monsters that come as long as the battle lasts.
struct WavePvpEntity {
    int Id = 0;
    int MaxAmount = 0;
    float Delay = 0;           // seconds
    std::vector<int> IdEnemy;  // one of these each time
    float IntervalSpawn = 0;
    FIELDS(Id, MaxAmount, Delay, IdEnemy, IntervalSpawn)
};

namespace Base {
extern Table<int, RankPvPEntity> RankPvP;
extern Table<int, TopPvPEntity> TopPvP;
extern ListTable<RewardSesonEntity> RewardSeson;
extern Table<int, WavePvpEntity> ZonePvp;

// The last row whose points the player has reached; the first if there is none.
const RankPvPEntity& GetRankForPoints(int points);
// The season's reward for a place, from 1. Nothing for whoever has no place.
std::vector<LootData> GetSeasonReward(int rank);
}  // namespace Base
