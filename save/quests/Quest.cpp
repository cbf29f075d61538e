#include "save/quests/Quest.h"

#include "save/Search.h"

QuestSave Save::Quest;
QuestDailySave Save::QuestDaily;

namespace {
bool IsSkipped(int id) {
    auto* quest = Base::Quest.Find(id);
    return quest && quest->Active == 0;
}
}  // namespace

void QuestSave::NextQuest() {
    int last = Base::Quest.size() - 1;
    if (id >= last) return;
    do id++;
    while (IsSkipped(id) && id < last);
}

std::optional<int> QuestSave::CountQuestsUntilReward(const LootData& reward) const {
    int quests = 0;
    for (int next = id; next < Base::Quest.size() && !isTakeAll; next++) {
        if (IsSkipped(next)) continue;
        quests++;
        if (Contains(Base::Quest[next].Rewards, reward)) return quests;
    }
    return {};
}

void QuestSave::UpdatePassLevel(int completedZone, int completedLevel) {
    int& passed = DicQuestValue[QuestType::PassLevel];
    passed = std::max(passed, completedZone * QuestZone + completedLevel);
}

bool QuestSave::CheckPassLevel(int requiredProgress) const {
    return GetValueOrDefault(DicQuestValue, QuestType::PassLevel) >= requiredProgress;
}

void QuestSave::Fix() {
    for (QuestType type : GetEnumValues<QuestType>()) DicQuestValue.try_emplace(type, 0);
    id = std::max(id, 0);
    if (id >= Base::Quest.size()) {  // an update of the game has removed quests
        id = Base::Quest.size() - 1;
        isTakeAll = true;
    }
    if (IsSkipped(id)) NextQuest();
    if (isTakeAll && id + 1 < Base::Quest.size()) {  // an update of the game has added quests
        NextQuest();
        isTakeAll = false;
    }
}
