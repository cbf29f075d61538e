#pragma once
#include "app/balance/Purse.h"
#include "content/battle/Zone.h"

// Estimates the income of a player who plays the campaign every day and never pays.
namespace Income {
constexpr double RunsPerDay = 8;

// Adds the income from `runs` won runs: level rewards, dropped loot, the lucky wheel, the bonus stage, and the free
// track of the battle pass.
void AddRuns(Purse& purse, const ZoneEntity& zone, double runs);
// Adds the income that depends on time: idle and offline rewards, the calendar, daily quests and gifts, and free
// chests.
void AddDays(Purse& purse, int zone, double days);
// Adds the quest rewards that become available with the first victory in this zone.
void AddFirstWin(Purse& purse, int zone);
// Adds the share of the new player's missions and chests that falls into this period.
void AddFirstDays(Purse& purse, double fromDay, double toDay);
// Adds the rewards of all achievement tiers reached since the last call. `claimedActions` stores the action counts of
// that call.
void AddAchievements(Purse& purse, ActionCounts& claimedActions);
}  // namespace Income
