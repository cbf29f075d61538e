#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints what ten weeks bring somebody who plays each day and never pays, beside what there still is to buy. Refuses
// tables in which coins or runes are of no more use to him, and a hero whom he could not save up for.
void PrintWeeklyIncome(ConsistencyCheck& check);
