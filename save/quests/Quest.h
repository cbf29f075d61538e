#pragma once
#include "content/quests/Quest.h"
#include "save/Record.h"
#include "save/quests/DailyMissions.h"

// The chapter quests, which the player completes one after another.
class QuestSave : public BaseDataSave {
public:
    std::map<QuestType, int> DicQuestValue;  // progress by type of quest
    int id = 0;                              // ID of the current quest
    bool isTakeAll = false;                  // whether the reward of the last quest was claimed
    FIELDS(DicQuestValue, id, isTakeAll)

    // Selects the next active quest. Does nothing if the current quest is the final one.
    void NextQuest();
    // Returns the number of quests that the player has to complete to receive this reward. Returns nullopt if no
    // remaining quest grants it.
    std::optional<int> CountQuestsUntilReward(const LootData& reward) const;
    // Records a completed level if it is the highest one so far.
    void UpdatePassLevel(int completedZone, int completedLevel);
    bool CheckPassLevel(int requiredZoneAndLevel) const;
    void BringUpToDate() override;

private:
    // Selects another quest if an update of the game has removed or deactivated the current one.
    void LeaveQuestRemovedByUpdate();
    // Selects the next quest if the player had completed all quests before an update added new ones.
    void StartQuestsAddedByUpdate();
};

class QuestDailySave : public BaseDataSave {
public:
    std::map<DailyQuestType, int> DicQuestDailyValue;
    std::vector<bool> StateReward;  // whether each quest was claimed
    FIELDS(DicQuestDailyValue, StateReward)

    void Accept(int questToClaim) { StateReward.at(questToClaim) = true; }
    void GrantUnclaimedRewards() { GetDailyMissions().GrantUnclaimedRewards(); }
    void OnDailyReset() override { GetDailyMissions().ResetMissions(); }
    void BringUpToDate() override { GetDailyMissions().AddMissingMissions(); }

private:
    DailyMissions<DailyQuestType> GetDailyMissions() { return {Base::QuestDaily, DicQuestDailyValue, StateReward}; }
};

namespace Save {
extern QuestSave Quest;
extern QuestDailySave QuestDaily;
}  // namespace Save
