#pragma once
#include "save/run/Zone.h"

// How a run of the campaign or of a holiday has ended. What it has brought belongs to the player before he is told.
struct RunResult {
    ZoneData Run;
    std::vector<LootData> Rewards;
};

namespace RunRewards {
// All that a won run has brought.
RunResult GrantForWin(const ZoneData& run);
// The levels before the one in which he fell, with all that he had picked up; nothing if that was the first.
RunResult GrantForLoss(const ZoneData& run);
// Gives a won run's rewards so many times: once as it is won, and more for an ad or for money.
void Grant(const std::vector<LootData>& rewards, int factor);
}  // namespace RunRewards
