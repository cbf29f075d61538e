#pragma once
#include "content/check/ConsistencyCheck.h"

// Reports upgrade prices that let players profit from fusing and then resetting a piece of equipment.
void CheckRefunds(ConsistencyCheck& check);
