#pragma once
#include "content/Loot.h"

struct ZoneData;

namespace Utils {

// Returns the rewards of the first `levels` levels of a run, and everything that the player has picked up.
std::vector<LootData> GetRunLoot(const ZoneData& run, int levels);

// Merges currencies, fragments of the same slot, and event tokens into one entry each. Pieces of gear stay separate.
// All other kinds of rewards are removed.
std::vector<LootData> MergeLootIntoOne(const std::vector<LootData>& loot);

}  // namespace Utils
