/*
 * Moves the player through the quest table by ID, skipping inactive rows, and adapts the saved
 * position when the table has changed. `isTakeAll` marks that nothing is left to do until further
 * quests appear.
 */
#include "save/quests/Quest.h"

#include "save/Search.h"

QuestSave Save::Quest;
QuestDailySave Save::QuestDaily;

namespace {
bool IsInactive(int questId) {
    auto* quest = Base::Quest.Find(questId);
    return quest && quest->Active == 0;
}
}  // namespace

void QuestSave::NextQuest() {
    const int lastQuestId = Base::Quest.size() - 1;
    if (id >= lastQuestId) return;
    id++;
    while (IsInactive(id) && id < lastQuestId) id++;
}

// The current quest counts too. From quest 4, with 5 inactive and the reward in 6, the result is
// 2.
std::optional<int> QuestSave::CountQuestsUntilReward(const LootData& reward) const {
    if (isTakeAll) return {};  // all quests are complete
    int questCount = 0;
    for (int questId = id; questId < Base::Quest.size(); questId++) {
        if (IsInactive(questId)) continue;
        questCount++;
        if (Contains(Base::Quest[questId].Rewards, reward)) return questCount;
    }
    return {};
}

void QuestSave::UpdatePassLevel(int completedZone, int completedLevel) {
    int& highestProgress = DicQuestValue[QuestType::PassLevel];
    // Zone and level are packed into one number, so CheckPassLevel() needs its argument in the
    // same form.
    highestProgress = std::max(highestProgress, QuestLevel{completedZone, completedLevel}.Pack());
}

bool QuestSave::CheckPassLevel(int requiredZoneAndLevel) const {
    return GetValueOrDefault(DicQuestValue, QuestType::PassLevel) >= requiredZoneAndLevel;
}

void QuestSave::BringUpToDate() {
    for (QuestType type : GetEnumValues<QuestType>()) DicQuestValue.try_emplace(type, 0);
    // This must come first: it brings `id` back into the table before the next step compares it
    // with the last quest.
    LeaveQuestRemovedByUpdate();
    StartQuestsAddedByUpdate();
}

void QuestSave::LeaveQuestRemovedByUpdate() {
    const int lastQuestId = Base::Quest.size() - 1;
    const bool wasRemoved = id > lastQuestId;
    if (wasRemoved) isTakeAll = true;
    // If the last ID is 9, a saved 12 becomes 9. An empty table gives -1, which the outer max()
    // turns into 0.
    id = std::max(0, std::min(id, lastQuestId));
    if (IsInactive(id)) NextQuest();
}

void QuestSave::StartQuestsAddedByUpdate() {
    const int lastQuestId = Base::Quest.size() - 1;
    const bool wereQuestsAdded = isTakeAll && id < lastQuestId;
    if (!wereQuestsAdded) return;
    NextQuest();
    isTakeAll = false;
}
