#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints the duel rank of the typical hero after the campaign and in the following months, and the strength of the
// opponents at this rank and at the top.
// Reports an error if players reach the top right after the campaign, or cannot reach it at all.
void PrintDuelLadder(ConsistencyCheck& check);
