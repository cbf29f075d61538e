#pragma once
#include "content/store/IdleReward.h"

// The reward for players who return after several hours.
namespace OfflineReward {

// Returns the highest reward for an absence of this number of hours, or nullptr if the absence was too short.
const OfflineRewardEntity* FindStep(float hours);
// Returns the reward that the player can claim now, or nullptr if there is none.
const OfflineRewardEntity* FindDueStep();
// Returns the rewards of a step. They increase with the player's last completed zone.
std::vector<LootData> GetRewards(const OfflineRewardEntity& step);
// Returns the rewards of a step for the last completed zone `zone`. `hasWon` is false if the player has not completed
// any zone.
std::vector<LootData> GetRewards(const OfflineRewardEntity& step, int zone, bool hasWon);
// Restarts the measurement of the player's absence.
void MarkAsClaimed();

}  // namespace OfflineReward
