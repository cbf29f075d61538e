#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints how difficult each zone is for the typical hero, and the result of 100,000 draws from each chest. Reports
// zones that are too difficult or contain no new enemies, upgrades that are never worth their price, and chests whose
// draws differ from their weights.
void PrintBalance(ConsistencyCheck& check);
