#pragma once
#include "content/Loot.h"

struct ZoneData;

namespace Utils {

// Returns all rewards of a run: those of the first `levels` levels, and everything that was picked up.
std::vector<LootData> GetRunLoot(const ZoneData& run, int levels);

// Adds up currencies, fragments by slot, and event tokens, so that each has one entry. Pieces of gear stay separate.
// Other kinds of rewards are removed.
std::vector<LootData> MergeLootIntoOne(const std::vector<LootData>& loot);

}  // namespace Utils
