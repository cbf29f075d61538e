#pragma once
#include "content/Loot.h"

// The daily rewards of the subscription.
namespace VipRewards {

// Whether a reward of the subscription is granted every day. The first reward of the table is granted only with the
// purchase. Rewards that are no currency, such as the bonus for experience, last as long as the subscription.
bool IsDaily(const LootData& reward);
// Grants the rewards of this day and returns them. Returns an empty list if the player has already received them.
std::vector<LootData> ClaimDailyRewards();

}  // namespace VipRewards
