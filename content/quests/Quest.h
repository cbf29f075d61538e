#pragma once
#include "content/Mission.h"
#include "content/database/Table.h"
#include "engine/base/Event.h"

ENUM(QuestType, PassChapter, UpgradeEquipment, BuySilverChest, UpgradeHero, BuyGoldenChest, PassLevel)
ENUM(DailyQuestType, OpenChest, PlayBattle, DefeatEnemy, WatchAdsEnergy, UpgradeEquipment, Login, PlayPvp)
EVENT(ClickGoOnDailyQuest, 63, DailyQuestType)

constexpr int QuestZone = 1000;  // the target of a PassLevel quest is zone × QuestZone + level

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
