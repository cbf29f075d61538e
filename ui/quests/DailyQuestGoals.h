#pragma once
#include "ui/quests/Goal.h"

// The daily quests, with their progress and rewards.
namespace DailyQuestGoals {
std::vector<Goal> GetAll();
// Grants the reward of a quest that the player has completed.
void Claim(const Goal& quest);
// Opens the screen on which the player can make progress.
void OpenScreen(int questId);
}  // namespace DailyQuestGoals
