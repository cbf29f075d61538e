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

std::optional<int> QuestSave::CountQuestsUntilReward(const LootData& reward) const {
    if (isTakeAll) return {};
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
    highestProgress = std::max(highestProgress, completedZone * QuestZone + completedLevel);
}

bool QuestSave::CheckPassLevel(int requiredProgress) const {
    return GetValueOrDefault(DicQuestValue, QuestType::PassLevel) >= requiredProgress;
}

void QuestSave::Fix() {
    for (QuestType type : GetEnumValues<QuestType>()) DicQuestValue.try_emplace(type, 0);
    id = std::max(id, 0);
    const int lastQuestId = Base::Quest.size() - 1;
    const bool wasCurrentQuestRemoved = id > lastQuestId;  // by an update of the game
    if (wasCurrentQuestRemoved) {
        id = lastQuestId;
        isTakeAll = true;
    }
    if (IsInactive(id)) NextQuest();
    const bool wereQuestsAdded = isTakeAll && id < lastQuestId;
    if (wereQuestsAdded) {
        NextQuest();
        isTakeAll = false;
    }
}
