#pragma once
#include "content/Loot.h"

struct ZoneData;

namespace Utils {

// All that a run has brought: the rewards of its first levels, and what was picked up.
std::vector<LootData> GetRunLoot(const ZoneData& run, int levels);

// One entry for each currency, each slot of fragments and each event's amount; gear piece by piece. Other kinds are
// left out.
std::vector<LootData> MergeLootIntoOne(const std::vector<LootData>& loot);

}  // namespace Utils
