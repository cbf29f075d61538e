#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints the difficulty of each zone for the typical hero, and the results of 100,000 draws from each chest.
// Reports zones that are too difficult or have no new enemies, upgrades that are never worth their price, and chests
// whose draws do not match their weights.
void CheckZonesAndChests(ConsistencyCheck& check);
