#pragma once
#include "content/Loot.h"

class Template;

namespace Utils {

// Whether the player has no use for the reward: a pet that they own, or a hero with enough copies for all stars.
// `pendingCopies` is the number of copies that the player is about to receive.
bool IsAlreadyOwned(const LootData& reward, int pendingCopies = 0);
// Returns the reward, or a replacement if the player already owns it: pet food for a pet, a key for the hero banner for
// a hero.
LootData ReplaceIfOwned(const LootData& reward, int pendingCopies = 0);
std::vector<LootData> ReplaceIfOwned(std::vector<LootData> rewards);
// Returns the rewards that a screen should show. Rewards that are not claimed yet are replaced if the player already
// owns them.
std::vector<LootData> GetDisplayedRewards(const std::vector<LootData>& rewards, bool isClaimed);

// Grants rewards to the player. `source` is the origin of the rewards; if it is empty, they do not count towards the
// gains in GeneralSave. Rewards that cannot be granted are logged and skipped.
void Loot(const std::vector<LootData>& rewards, const std::string& source);
// Adds a reward to a list. Amounts of the same currency, and fragments of the same slot, are added up in one entry.
void MergeInto(std::vector<LootData>& list, const LootData& reward);
// Grants rewards that the player has earned but not claimed in time. The menu shows them as soon as no other panel is
// open.
void GrantUnclaimed(const std::vector<LootData>& rewards);

// Returns the template of the item that represents a reward on the ground, or nullptr if this kind is never dropped.
const Template* GetItem(const LootData& reward);
// Returns the name of the item that represents a reward on the ground, or an empty text.
std::string GetItemName(const LootData& reward);

// Replaces random parts of rewards by drawn ones: pieces of gear, and the slots of fragments. Fragments come last, with
// one entry for each slot. Random fragments are never drawn for the last `excludedSlots` slots; by default, this
// excludes pets.
std::vector<LootData> DrawRandomRewards(const std::vector<LootData>& rewards, int excludedSlots = 1);
// Replaces rewards that the player already owns, then draws all random parts.
std::vector<LootData> ResolveRewards(const std::vector<LootData>& rewards);

// Returns the experience that an orb contains, or 0 for all other rewards.
int GetExpByType(LootType orb);

}  // namespace Utils
