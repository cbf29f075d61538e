#pragma once
#include "content/database/Schema.h"

// Prints how hard each zone is for a hero who took the usual way there, and draws from each chest 100,000 times. Faults
// are a step in the climb, a zone or a star out of his reach, a zone without anything new, and a chest that gives other
// rarities than its weights say.
void PrintBalance(Faults& faults);
