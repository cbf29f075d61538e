#pragma once
#include "content/store/IdleReward.h"

// What a player finds who has been away for some hours.
namespace OfflineReward {

// What so many hours away bring a player to; nothing if they are too few.
const OfflineRewardEntity* FindStep(float hours);
// What his time away has brought him to; nothing if that was too short, or if he has already taken it.
const OfflineRewardEntity* FindDueStep();
// All that belongs to it; more the further he has come.
std::vector<LootData> GetRewards(const OfflineRewardEntity& step);
// The same for somebody whose last completed zone is that one, if he has won at all.
std::vector<LootData> GetRewards(const OfflineRewardEntity& step, int zone, bool hasWon);
// Marks it as taken.
void MarkAsClaimed();

}  // namespace OfflineReward
