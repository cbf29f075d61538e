#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints how hard each zone is for a hero who took the usual way there, and draws from each chest 100,000 times.
// Refuses a step in the climb, a zone or a star out of his reach, an upgrade that is never worth its price, a zone
// without anything new, a chest that gives other rarities than its weights say.
void PrintBalance(ConsistencyCheck& check);
