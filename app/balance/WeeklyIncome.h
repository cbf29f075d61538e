#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints the income and the cost of the remaining upgrades for ten weeks. The player plays every day and never pays.
// Reports currencies that become useless in this time, and heroes that cost more diamonds than the player can save.
void PrintAndCheckWeeklyIncome(ConsistencyCheck& check);
