#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "content/Pass.h"
#include "engine/base/Event.h"

ENUM(DailyBossMissionType, OpenChest, PlayBattle, DefeatEnemy, UpgradeEquipment, Login, PlayPvp, PlayDailyBoss)
EVENT(DailyBossClickGoOnMission, 152, DailyBossMissionType)
using DailyBossMissionEntity = MissionRow<DailyBossMissionType>;

// A round of the daily boss.
struct DailyBossConfigEntity {
    int Time = 0;     // its number, from 1
    float HpMul = 0;  // the boss's health x (1 + HpMul)
    float DmgMul = 0;
    int Score = 0;
    int Elite = 0;       // how many companions the boss has
    int BattleTime = 0;  // seconds for the whole run, in round 1
    int Abilities = 0;   // to choose before the round
    FIELDS(Time, HpMul, DmgMul, Score, Elite, BattleTime, Abilities)
};

// A boss that may come, and its companions.
struct DailyBossEnemyEntity {
    int Id = 0;
    int Elite = 0;
    FIELDS(Id, Elite)
};

// What a run brings in which so many bosses fell.
struct DailyBossBattleRewardEntity {
    int Id = 0;
    int BossSlay = 0;
    std::vector<LootData> Reward;
    FIELDS(Id, BossSlay, Reward)
};

namespace Base {
extern Table<int, DailyBossConfigEntity> DailyBossConfig;
extern Table<int, DailyBossEnemyEntity> DailyBossEnemy;
extern Table<int, DailyBossBattleRewardEntity> DailyBossBattleReward;
extern PassTable DailyBossPass;
extern Table<int, DailyBossMissionEntity> DailyBossMission;
extern PackageTable DailyBossExchange;
}  // namespace Base
