#pragma once
#include "content/quests/Quest.h"

// Where a quest is done. The button beside it leads there.
namespace Ways {

void Go(DailyQuestType quest);
void Go(QuestType quest);

}  // namespace Ways
