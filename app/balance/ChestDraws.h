#pragma once
#include "content/check/ConsistencyCheck.h"

// Prints the results of 100,000 draws from each chest. Reports chests whose draws do not match their weights.
void PrintAndCheckChestDraws(ConsistencyCheck& check);
