#pragma once
#include "content/store/IdleReward.h"

// The reward for players who return after several hours.
namespace OfflineReward {

// Returns the highest reward step for this time away, or nullptr if the time is too short.
const OfflineRewardEntity* FindStep(float hours);
// Returns the reward step that the player can claim now, or nullptr if they were not away long enough.
const OfflineRewardEntity* FindDueStep();
// Returns the rewards of a step, which increase with the player's last completed zone.
std::vector<LootData> GetRewards(const OfflineRewardEntity& step);
// Returns the rewards of a step for a given last completed zone. `hasWon` is false if the player has not completed any
// zone.
std::vector<LootData> GetRewards(const OfflineRewardEntity& step, int zone, bool hasWon);
// Starts to count the time away from now.
void MarkAsClaimed();

}  // namespace OfflineReward
