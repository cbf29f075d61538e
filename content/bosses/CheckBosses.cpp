/*
 * Checks the rarity of daily bosses and their companions in the Enemy table, and that the IDs of
 * titan missions match their types.
 */
#include "content/battle/Enemy.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "content/check/ConsistencyCheck.h"

namespace {
// Looks the enemy up by key, so Enemy needs a row for each ID passed in.
bool IsBoss(int enemyId) { return Base::Enemy[enemyId].Rarity == MonsterRarity::Boss; }
}  // namespace

void CheckBossTables(ConsistencyCheck& check) {
    for (const DailyBossEnemyEntity& boss : Base::DailyBossEnemy) {
        const int companionId = boss.Elite;
        check.Expect(IsBoss(boss.Id), {.Table = "DailyBossEnemy", .Column = "Id", .Row = {{"Id", boss.Id}}},
                     "must be a boss");
        check.Expect(!IsBoss(companionId), {.Table = "DailyBossEnemy", .Column = "Elite", .Row = {{"Id", boss.Id}}},
                     "a boss cannot be a companion");
    }
    for (const TitanMissionEntity& mission : Base::TitanMission) {
        // The ID must equal the enum value of the type: a type with the value 3 belongs in row 3.
        const int expectedId = int(mission.Type);
        check.Expect(mission.Id == expectedId, {.Table = "TitanMission", .Column = "Type", .Row = {{"Id", mission.Id}}},
                     GetEnumName(mission.Type) + " must have the Id " + std::to_string(expectedId));
    }
}
