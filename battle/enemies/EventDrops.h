#pragma once
#include <vector>

#include "content/Loot.h"

// Decides at random which event items a killed enemy drops, for example pumpkins.
std::vector<LootData> DrawEventLoot(int enemyId);
