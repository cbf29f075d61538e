#pragma once
#include "content/check/ConsistencyCheck.h"

// Refuses prices by which a piece of gear that is fused and then reset brings more than its levels have cost.
void CheckRefunds(ConsistencyCheck& check);
