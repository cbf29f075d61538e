#pragma once
#include "content/balance/Purse.h"
#include "content/battle/Zone.h"

// What comes in for somebody who plays the campaign each day and never pays. Events, arena and duels come on top.
namespace Income {
constexpr double RunsPerDay = 8;

// Of so many runs that are won: the levels' rewards, what enemies drop, the wheel, and the free track of the pass.
void OfRuns(Purse& purse, const ZoneEntity& zone, double runs);
// Of so many days in that zone: rest, calendar, daily quests and gifts, free chests.
void OfDays(Purse& purse, int zone, double days);
// Of the first win there: the chain of quests up to the next one that asks for a later zone.
void OfFirstWin(Purse& purse, int zone);
}  // namespace Income
