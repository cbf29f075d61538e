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
    int Time = 0;     // round number, starting at 1
    float HpMul = 0;  // multiplies the boss's health by 1 + HpMul
    float DmgMul = 0;
    int Score = 0;
    int Elite = 0;       // number of the boss's companions
    int BattleTime = 0;  // seconds for the whole run; only round 1 is used
    int Abilities = 0;   // number of abilities that the player chooses before the round
    FIELDS(Time, HpMul, DmgMul, Score, Elite, BattleTime, Abilities)
};

// A boss that can appear, and the enemy type of its companions.
struct DailyBossEnemyEntity {
    int Id = 0;
    int Elite = 0;
    FIELDS(Id, Elite)
};

// The reward for players who defeat `BossSlay` bosses in a run.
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
