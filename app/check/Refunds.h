#pragma once
#include "content/check/ConsistencyCheck.h"

// Reports upgrade prices that let players make a profit by fusing a piece of equipment and then resetting it.
void CheckEquipmentRefunds(ConsistencyCheck& check);
