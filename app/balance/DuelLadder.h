#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints the duel rank of the typical hero during the campaign and in the months after it, with the strength of the
// opponents there and at the top. Reports a ladder whose top can be reached by the campaign alone, or never.
void PrintDuelLadder(ConsistencyCheck& check);
