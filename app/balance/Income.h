#pragma once
#include "app/balance/Purse.h"
#include "content/battle/Zone.h"

// What comes in for somebody who plays the campaign each day and never pays.
namespace Income {
constexpr double RunsPerDay = 8;

// Of so many runs that are won: the levels' rewards, what enemies drop, the wheel, the plane, the pass's free track.
void AddRuns(Purse& purse, const ZoneEntity& zone, double runs);
// Of so many days in that zone: rest, the night away, calendar, daily quests and gifts, free chests.
void AddDays(Purse& purse, int zone, double days);
// Of the first win there: the chain of quests up to the next one that asks for a later zone.
void AddFirstWin(Purse& purse, int zone);
// Of the first days: their missions and the chests for their points.
void AddFirstDays(Purse& purse, double fromDay, double toDay);
// Of the tiers of achievements that his deeds have reached beyond `claimed`, which then catches up.
void AddAchievements(Purse& purse, ActionCounts& claimedActions);
}  // namespace Income
