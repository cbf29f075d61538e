/*
 * Defines the tables for the titan and daily boss modes, each with its name and, where it is
 * keyed, the member that holds the key. The titan configuration stays local and is reached only
 * through `TitanConfig`.
 */
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
namespace {
ListTable<TitanConfigEntity> titanConfig{"TitanConfig"};
}

namespace Base {
// The last row applies: with 3 rows, index 2. The table must be loaded and contain at least one
// row.
const TitanConfigEntity& TitanConfig() { return titanConfig[titanConfig.size() - 1]; }
ListTable<TitanEndGameRewardEntity> TitanEndGameReward{"TitanEndGameReward"};
Table<int, TitanMissionEntity> TitanMission{"TitanMission", &TitanMissionEntity::Id};
ShopTable TitanShop{"TitanShop", &ShopItemEntity::Id};
PackageTable TitanExchange{"TitanExchange", &PackageEntity::Id};

Table<int, DailyBossConfigEntity> DailyBossConfig{"DailyBossConfig", &DailyBossConfigEntity::Time};
Table<int, DailyBossEnemyEntity> DailyBossEnemy{"DailyBossEnemy", &DailyBossEnemyEntity::Id};
Table<int, DailyBossBattleRewardEntity> DailyBossBattleReward{"DailyBossBattleReward",
                                                              &DailyBossBattleRewardEntity::BossSlay};
PassTable DailyBossPass{"DailyBossPass"};
Table<int, DailyBossMissionEntity> DailyBossMission{"DailyBossMission", &DailyBossMissionEntity::Id};
PackageTable DailyBossExchange{"DailyBossExchange", &PackageEntity::Id};
}  // namespace Base
