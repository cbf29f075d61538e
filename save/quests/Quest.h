#pragma once
#include "content/quests/Quest.h"
#include "save/Record.h"
#include "save/quests/DailyMissions.h"

// The chain of chapter quests.
class QuestSave : public BaseDataSave {
public:
    std::map<QuestType, int> DicQuestValue;  // what has been counted
    int id = 0;                              // the quest that is on
    bool isTakeAll = false;                  // the reward of the last one was taken
    FIELDS(DicQuestValue, id, isTakeAll)

    // The next quest that is active, up to the last.
    void NextQuest();
    // How many quests he has to complete until one brings that; nothing if none will.
    std::optional<int> CountQuestsUntil(const LootData& reward) const;
    // Notes a passed level, as targets of PassLevel name it, if none further was passed.
    void UpdatePassLevel(int zone, int level);
    bool CheckPassLevel(int value) const;
    void Fix() override;
};

class QuestDailySave : public BaseDataSave {
public:
    std::map<DailyQuestType, int> DicQuestDailyValue;
    std::vector<bool> StateReward;  // claimed quests
    FIELDS(DicQuestDailyValue, StateReward)

    void Accept(int quest) { StateReward.at(quest) = true; }
    void GrantUnclaimed() { GetMissions().GrantUnclaimed(); }
    void NextDay() override { GetMissions().Clear(); }
    void Fix() override { GetMissions().Fix(); }

private:
    DailyMissions<DailyQuestType> GetMissions() { return {Base::QuestDaily, DicQuestDailyValue, StateReward}; }
};

namespace Save {
extern QuestSave Quest;
extern QuestDailySave QuestDaily;
}  // namespace Save
