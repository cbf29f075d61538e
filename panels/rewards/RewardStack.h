#pragma once
#include "content/Loot.h"

// Equal rewards that share an icon.
struct RewardStack {
    LootData Reward;
    int Count = 1;
};

// Returns a stack for each icon in a list of rewards. Usually, each reward has its own icon. If there are very many
// rewards, all pieces of equipment that look the same share an icon.
std::vector<RewardStack> StackRewards(const std::vector<LootData>& rewards);
