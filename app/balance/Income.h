#pragma once
#include "app/balance/Purse.h"
#include "content/battle/Zone.h"

// Estimates the income of a player who plays the campaign every day and never pays.
namespace Income {
constexpr double RunsPerDay = 8;

// Adds the income from winning the zone `runs` times: level rewards, dropped loot, the lucky wheel, the bonus stage,
// and the free track of the battle pass.
void AddRuns(Purse& purse, const ZoneEntity& zone, double runs);
// Adds the income of `days` days that does not depend on runs: idle and offline rewards, the calendar, daily quests and
// gifts, and free chests.
void AddDays(Purse& purse, int zone, double days);
// Adds the quest rewards that the player can claim after winning this zone for the first time.
void AddFirstWin(Purse& purse, int zone);
// Adds the rewards that a new player earns from missions and chests between `fromDay` and `toDay`.
void AddFirstDays(Purse& purse, double fromDay, double toDay);
// Adds the rewards of all achievement tiers reached since the last call. `claimedActions` contains the action counts at
// the last call and is updated.
void AddAchievements(Purse& purse, ActionCounts& claimedActions);
}  // namespace Income
