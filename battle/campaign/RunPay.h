#pragma once
#include "save/run/Zone.h"

// How a run of the campaign or of a holiday has ended. What it has brought belongs to the player before he is told.
struct RunEnd {
    ZoneData Run;
    std::vector<LootData> Rewards;
};

namespace RunPay {
// All that a won run has brought.
RunEnd Win(const ZoneData& run);
// The levels before the one in which he fell, with all that he had picked up; nothing if that was the first.
RunEnd Lose(const ZoneData& run);
// Gives a won run's rewards so many times: once as it is won, and more for an ad or for money.
void Give(const std::vector<LootData>& rewards, int times);
}  // namespace RunPay
