#pragma once
#include "ui/quests/Goal.h"

// The achievements. Each of them has several steps with their own targets and rewards.
namespace AchievementGoals {
// Returns the current step of each achievement.
std::vector<Goal> GetAll();
// Grants the reward of a step that the player has completed.
void Claim(const Goal& achievement);
}  // namespace AchievementGoals
