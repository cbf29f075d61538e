#pragma once
#include "content/Loot.h"

struct ZoneData;

namespace Utils {

// Returns the rewards for the first `completedLevels` levels of a run, and everything that the player has picked up in
// the run. Each call draws random rewards again.
std::vector<LootData> DrawRunRewards(const ZoneData& run, int completedLevels);

// Returns the rewards in the form in which a battle grants them: random gear and fragments are drawn, and amounts of
// the same currency, fragment or event token are added up. Battles grant no heroes and pets, so they are removed.
std::vector<LootData> DrawAndMergeRewards(const std::vector<LootData>& rewards);
inline std::vector<LootData> MergeLootIntoOne(const std::vector<LootData>& rewards) {
    return DrawAndMergeRewards(rewards);
}

}  // namespace Utils
