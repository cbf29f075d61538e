#pragma once
#include "save/run/Zone.h"

// The result of a campaign or holiday run. The rewards are granted before the screen shows them.
struct RunResult {
    ZoneData Run;
    std::vector<LootData> Rewards;
};

namespace RunRewards {
// Grants and returns the rewards of a won run.
RunResult GrantForWin(const ZoneData& run);
// Grants the rewards for the levels before the one in which the hero died. There are none if this was the first level.
RunResult GrantForLoss(const ZoneData& run);
// Grants the rewards `factor` times. A won run is granted once, and again for an ad or a payment.
void Grant(const std::vector<LootData>& rewards, int factor);
}  // namespace RunRewards
