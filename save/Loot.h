#pragma once
#include "content/Loot.h"

class Template;

namespace Utils {

// It is a pet that he has, or a hero of whom he needs no more copies once so many others have come.
bool HasAlready(const LootData& reward, int coming = 0);
// What a reward is for this player. In place of what he has already he gets food for his pets, or a key to the hero
// banner.
LootData BroughtBy(const LootData& reward, int coming = 0);
std::vector<LootData> BroughtBy(std::vector<LootData> rewards);
// What a page shows of rewards: what they held, once he has taken them.
std::vector<LootData> ShownOf(const std::vector<LootData>& rewards, bool isTaken);

// Gives the player rewards and keeps every record that they changed. `source` says where they come from; without one
// they do not count as gains. What cannot be given is logged, and the rest is given.
void Loot(const std::vector<LootData>& rewards, const std::string& source);
// Adds a settled reward to a list that has one entry for each currency and each slot of fragments.
void AddTo(std::vector<LootData>& list, const LootData& reward);
// Gives him what he had earned and not taken while he could. The menu shows it as soon as nothing else is open.
void GiveLeft(const std::vector<LootData>& earned);

// What lies on the ground for a reward; nothing for those that never do.
const Template* GetItem(const LootData& reward);
// Its name among the items, or an empty text.
std::string ItemName(const LootData& reward);

// Draws all that rewards leave open: which piece of gear, fragments for which slots. Fragments come last, one entry for
// each slot. Those for any slot never go to so many of the last ones: a pet wears no gear.
std::vector<LootData> Draw(const std::vector<LootData>& rewards, int without = 1);
// What rewards are for this player, with all drawn.
std::vector<LootData> Settle(const std::vector<LootData>& rewards);

// What an orb of experience is worth; 0 for all else.
int GetExpByType(LootType orb);

}  // namespace Utils
