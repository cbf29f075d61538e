#pragma once
#include "content/check/ConsistencyCheck.h"

// Simulates the campaign with the typical hero. Prints the strength of the enemies in each zone, and of the hero who
// enters the zone for the first time. Reports zones that are too difficult or have no new enemies, and upgrades that
// are never worth their price.
void PrintAndCheckZones(ConsistencyCheck& check);
