#pragma once
#include "content/Loot.h"

struct ZoneData;

namespace Utils {

// Returns the rewards for the first `completedLevels` levels of a run, and everything that the player has picked up in
// the run.
std::vector<LootData> GetRunRewards(const ZoneData& run, int completedLevels);

// Merges currencies, fragments of the same slot, and event tokens into one entry each. Keeps each piece of gear as a
// separate entry, and removes all other kinds of rewards.
std::vector<LootData> MergeLootIntoOne(const std::vector<LootData>& rewards);

}  // namespace Utils
