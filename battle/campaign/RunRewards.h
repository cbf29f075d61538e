#pragma once
#include "save/run/Zone.h"

// The result of a campaign or holiday run. The rewards are granted before the screen shows them.
struct RunResult {
    ZoneData Run;
    std::vector<LootData> Rewards;
    bool IsFirstVictory = false;  // whether the player has never won this zone of the campaign before
    bool UsedTrialHero = false;   // whether the player fought with a lent hero
};

namespace RunRewards {
// Grants and returns the rewards of a won run.
RunResult GrantRewardsForWonRun(const ZoneData& run);
// Grants and returns the rewards for the completed levels of a lost run. There are no rewards if the hero died in the
// first level.
RunResult GrantRewardsForLostRun(const ZoneData& run);
// Grants loot that the statistics do not count.
void GrantLootWithoutStatistics(const std::vector<LootData>& loot);
// Grants the rewards `multiplier` times. Used to multiply the rewards of a won run after an ad or a payment.
void GrantRewards(const std::vector<LootData>& rewards, int multiplier = 1);
}  // namespace RunRewards
