#pragma once
#include "content/quests/Quest.h"

// Where a quest is done. The button beside it leads there.
namespace Ways {

bool Has(DailyQuestType quest);
void Go(DailyQuestType quest);
void Go(QuestType quest);

}  // namespace Ways
