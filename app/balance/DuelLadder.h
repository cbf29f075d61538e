#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints where the duels' ladder places the usual hero on his way through the campaign and in the months after it, and
// how strong the rivals are whom he meets there and at the top. Refuses a ladder that the campaign alone climbs, a
// standing at the top that was not fought for, and months that lead nowhere.
void PrintDuelLadder(ConsistencyCheck& check);
