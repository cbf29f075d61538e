#pragma once
#include "content/Loot.h"

class Template;

namespace Utils {

// It is a pet that he has, or a hero of whom he needs no more copies once so many others have come.
bool IsAlreadyOwned(const LootData& reward, int pendingCopies = 0);
// What a reward is for this player. In place of what he has already he gets food for his pets, or a key to the hero
// banner.
LootData ReplaceIfOwned(const LootData& reward, int pendingCopies = 0);
std::vector<LootData> ReplaceIfOwned(std::vector<LootData> rewards);
// What a page shows of rewards: what they held, once he has taken them.
std::vector<LootData> GetDisplayedRewards(const std::vector<LootData>& rewards, bool isClaimed);

// Gives the player rewards and keeps every record that they changed. `source` says where they come from; without one
// they do not count as gains. What cannot be given is logged, and the rest is given.
void Loot(const std::vector<LootData>& rewards, const std::string& source);
// Adds a settled reward to a list that has one entry for each currency and each slot of fragments.
void MergeInto(std::vector<LootData>& list, const LootData& reward);
// Gives him what he had earned and not taken while he could. The menu shows it as soon as nothing else is open.
void GrantUnclaimed(const std::vector<LootData>& rewards);

// What lies on the ground for a reward; nothing for those that never do.
const Template* GetItem(const LootData& reward);
// Its name among the items, or an empty text.
std::string GetItemName(const LootData& reward);

// Draws all that rewards leave open: which piece of gear, fragments for which slots. Fragments come last, one entry for
// each slot. Those for any slot never go to so many of the last ones: a pet wears no gear.
std::vector<LootData> DrawRandomRewards(const std::vector<LootData>& rewards, int excludedSlots = 1);
// What rewards are for this player, with all drawn.
std::vector<LootData> ResolveRewards(const std::vector<LootData>& rewards);

// What an orb of experience is worth; 0 for all else.
int GetExpByType(LootType orb);

}  // namespace Utils
