#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints the income of ten weeks for a player who plays every day and never pays, with the cost of the remaining
// upgrades. Reports a currency that becomes useless in this time, and heroes that cost more diamonds than the player
// can save.
void PrintWeeklyIncome(ConsistencyCheck& check);
