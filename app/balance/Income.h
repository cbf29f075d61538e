#pragma once
#include "app/balance/PlayerResources.h"
#include "content/battle/Zone.h"

// Estimates the income of a player who plays the campaign every day and never pays.
namespace Income {
constexpr double RunsPerDay = 8;

// Adds the income from winning the zone `expectedRunCount` times: level rewards, dropped loot, the lucky wheel, the
// bonus stage, and the free track of the battle pass.
void AddRunIncome(PlayerResources& resources, const ZoneEntity& zone, double expectedRunCount);
// Adds the income of `dayCount` days that does not depend on runs: idle and offline rewards, the calendar, daily quests
// and gifts, and free chests.
void AddDailyIncome(PlayerResources& resources, int zone, double dayCount);
// Adds the quest rewards that the player can claim after winning this zone for the first time.
void AddFirstWinRewards(PlayerResources& resources, int zone);
// Adds the rewards that a new player earns from missions and chests between `fromDay` and `toDay`.
void AddBeginnerRewards(PlayerResources& resources, double fromDay, double toDay);
// Adds the rewards of all achievement tiers reached since the last call. `rewardedCounts` contains the action counts at
// the last call and is updated.
void AddAchievementRewards(PlayerResources& resources, ActionCounts& rewardedCounts);
}  // namespace Income
