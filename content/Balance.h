#pragma once
#include "content/Schema.h"

// Prints how hard each zone is for a hero who took the usual way there, and draws from each chest 100,000 times. A
// chest that gives other rarities than its weights say is a fault.
void PrintBalance(Faults& faults);
