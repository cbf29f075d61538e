#pragma once
#include "content/Mission.h"
#include "content/database/Table.h"
#include "engine/base/Event.h"

ENUM(QuestType, PassChapter, UpgradeEquipment, BuySilverChest, UpgradeHero, BuyGoldenChest, PassLevel)
ENUM(DailyQuestType, OpenChest, PlayBattle, DefeatEnemy, WatchAdsEnergy, UpgradeEquipment, Login, PlayPvp)
EVENT(ClickGoOnDailyQuest, 63, DailyQuestType)

// The target of a PassLevel quest. Both numbers start at 1.
struct QuestLevel {
    int Zone, Level;

    // The tables and records store both numbers as one. For example, 3005 means level 5 of zone 3.
    static QuestLevel Unpack(int target) { return {.Zone = target / 1000, .Level = target % 1000}; }
    int Pack() const { return Zone * 1000 + Level; }
};

// A quest in the chain of chapter quests. Players receive all of its rewards. Other missions grant only the first one.
struct QuestEntity : MissionRow<QuestType> {
    int Active = 0;  // 0 = the quest is skipped
    FIELDS_AFTER(MissionRow, Active)
};
using QuestDailyEntity = MissionRow<DailyQuestType>;

namespace Base {
extern Table<int, QuestEntity> Quest;
extern Table<int, QuestDailyEntity> QuestDaily;
}  // namespace Base
