#pragma once
#include "content/Loot.h"

// Some pieces of equipment also exist in a special version, which only the hero banner contains. Returns whether the
// reward is such a special version.
bool IsHeroBannerEquipment(const LootData& reward);
// Whether the player can get this piece of equipment only on the hero banner. Besides the special versions, these are
// the pieces that random rewards never contain.
bool IsOnlyOnHeroBanner(const LootData& equipmentReward);
