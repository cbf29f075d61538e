#pragma once
#include "content/store/IdleReward.h"

// What a player finds who has been away for some hours.
namespace OfflineReward {

// What his time away has brought him to; nothing if that was too short, or if he has already taken it.
const OfflineRewardEntity* Due();
// All that belongs to it; more the further he has come.
std::vector<LootData> Worth(const OfflineRewardEntity& step);
// Marks it as taken.
void Take();

}  // namespace OfflineReward
