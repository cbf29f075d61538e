#pragma once
#include "content/Loot.h"

class Template;

namespace Utils {

// Whether the reward is a pet that the player already owns, or a hero with enough copies for all stars.
// `copiesNotYetGranted` is the number of copies that the player is about to receive.
bool IsDuplicateReward(const LootData& reward, int copiesNotYetGranted = 0);
// If IsDuplicateReward() is true, returns pet food instead of a pet, or a key for the hero banner instead of a hero.
// Otherwise, returns the reward unchanged.
LootData ReplaceDuplicateWithResource(const LootData& reward, int copiesNotYetGranted = 0);
std::vector<LootData> ReplaceDuplicatesWithResources(std::vector<LootData> rewards);
// Returns the rewards that a screen should show. Shows the pet food or key that the player receives instead of a
// duplicate pet or hero. If `keepDuplicates` is true, for example because the rewards are already claimed, returns the
// rewards unchanged.
std::vector<LootData> GetDisplayedRewards(const std::vector<LootData>& rewards, bool keepDuplicates);

// Whether granted rewards count in the player's statistics.
enum class StatisticsRule { Ignore, Count };
// Grants rewards to the player. Logs and skips rewards that cannot be granted.
void GrantRewards(const std::vector<LootData>& rewards, StatisticsRule statistics);
// Grants rewards. `source` names their origin. If it is empty, the statistics ignore the rewards.
inline void Loot(const std::vector<LootData>& rewards, const std::string& source = "") {
    GrantRewards(rewards, source.empty() ? StatisticsRule::Ignore : StatisticsRule::Count);
}
// Adds a reward to a list. If the list already contains the same currency or fragments for the same slot, increases the
// amount of that entry instead.
void AddOrMergeReward(std::vector<LootData>& rewards, const LootData& addedReward);
// Grants rewards that the player has earned but not claimed in time. The menu shows these rewards as soon as no other
// panel is open.
void GrantUnclaimedRewards(const std::vector<LootData>& rewards);

// Returns the template of the item that represents a reward on the ground, or nullptr if enemies never drop this kind
// of reward.
const Template* GetItem(const LootData& droppedReward);
// Returns the template name of the item that represents a reward on the ground, or an empty string.
std::string GetItemTemplateName(const LootData& droppedReward);

// Draws a specific piece for each random piece of gear, and a specific equipment slot for each random fragment. Uses
// only the slots up to `lastFragmentSlot`. Moves fragments to the end of the list.
std::vector<LootData> RollRandomRewards(const std::vector<LootData>& rewards,
                                        EquipmentType lastFragmentSlot = EquipmentType::Necklace);
// Replaces heroes and pets that the player already owns, then draws random gear and fragments.
std::vector<LootData> RollRewardsWithoutDuplicates(const std::vector<LootData>& rewards);

// Returns the experience points in an orb, or 0 if the reward is not an orb.
int GetExpByType(LootType experienceOrb);

}  // namespace Utils
