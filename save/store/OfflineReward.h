#pragma once
#include <optional>

#include "content/store/IdleReward.h"

// The reward for players who return after several hours.
namespace OfflineReward {

// Returns the highest reward for an absence of this number of hours, or nullptr if the absence was too short.
const OfflineRewardEntity* FindRewardTier(float absenceHours);
// Returns the reward that the player can claim now, or nullptr if there is none.
const OfflineRewardEntity* FindClaimableTier();
// Returns the rewards for an absence. `tier` depends on the duration of the absence, see FindRewardTier(). The rewards
// also grow with each zone that the player completes.
std::vector<LootData> GetRewards(const OfflineRewardEntity& tier);
// Returns the rewards for a given last completed zone. nullopt = the player has not completed any zone.
std::vector<LootData> GetRewards(const OfflineRewardEntity& tier, std::optional<int> lastCompletedZone);
// Restarts the measurement of the player's absence.
void RestartAbsenceTimer();

}  // namespace OfflineReward
