#pragma once
#include "content/store/IdleReward.h"

// The reward for players who return after several hours.
namespace OfflineReward {

// Returns the highest reward for an absence of this number of hours, or nullptr if the absence was too short.
const OfflineRewardEntity* FindRewardTier(float absenceHours);
// Returns the reward that the player can claim now, or nullptr if there is none.
const OfflineRewardEntity* FindClaimableTier();
// Returns the rewards of a step. They increase with the player's last completed zone.
std::vector<LootData> GetRewards(const OfflineRewardEntity& tier);
// Returns the rewards of a step for the last completed zone `lastCompletedZone`. `hasCompletedZone` is false if the
// player has not completed any zone.
std::vector<LootData> GetRewards(const OfflineRewardEntity& tier, int lastCompletedZone, bool hasCompletedZone);
// Restarts the measurement of the player's absence.
void RestartAbsenceTimer();

}  // namespace OfflineReward
