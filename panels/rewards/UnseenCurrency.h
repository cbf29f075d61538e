#pragma once
#include "content/Loot.h"
#include "engine/base/ScopedHold.h"

// Currency that the player has received but not seen yet. The counters exclude it until a pop-up shows the reward, or
// until its icons have reached the counter.
namespace UnseenCurrency {

// Returns the amount of a currency in rewards that wait for a pop-up, and in the rewards of Hide().
uint64_t GetAmount(CurrencyType type);
// Excludes `rewards` from all counters until the returned hold is released.
ScopedHold Hide(const std::vector<LootData>& rewards);

}  // namespace UnseenCurrency
