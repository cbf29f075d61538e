#include "content/battle/Enemy.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "content/check/ConsistencyCheck.h"

void CheckBossTables(ConsistencyCheck& check) {
    auto isBoss = [](int enemy) { return Base::Enemy[enemy].Rarity == MonsterRarity::Boss; };
    for (auto& boss : Base::DailyBossEnemy) {
        std::vector<ErrorLocation::Cell> row{{"Id", boss.Id}};
        check.Expect(isBoss(boss.Id), {"DailyBossEnemy", "Id", row}, "must be a boss");
        check.Expect(!isBoss(boss.Elite), {"DailyBossEnemy", "Elite", row}, "a boss cannot be a companion");
    }

    for (auto& mission : Base::TitanMission)
        check.Expect(mission.Id == int(mission.Type), {"TitanMission", "Type", {{"Id", mission.Id}}},
                     GetEnumName(mission.Type) + " must have the Id " + std::to_string(int(mission.Type)));
}
