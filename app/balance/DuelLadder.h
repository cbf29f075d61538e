#pragma once
#include "content/check/ConsistencyCheck.h"

// Compares the typical hero with the opponents in duels, during the campaign and in the following months. Reports an
// error if players reach the top right after the campaign, or cannot reach it at all.
void PrintAndCheckDuels(ConsistencyCheck& check);
