#pragma once
#include "save/Loot.h"

// Multiplies rewards that the player has already received once. `source` is their name in analytics.
inline void MultiplyGrantedRewards(int factor, const std::vector<LootData>& rewards, const std::string& source) {
    const int remainingGrants = factor - 1;
    for (int i = 0; i < remainingGrants; i++) Utils::Loot(rewards, source);
}
