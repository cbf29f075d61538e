#pragma once
#include "battle/fight/Hop.h"
#include "content/Loot.h"
#include "engine/base/Geometry.h"

// What lies on the ground until somebody walks over it: coins, gear, potions, orbs of experience.
namespace Drops {
// Lands a little beside the place, and is gone after some seconds if any are given.
void Spawn(const LootData& loot, Point where, float seconds = 0);
// Jumps from there in a way of its own; the seconds as above.
void Toss(const LootData& loot, Point from, const Hop& hop, float seconds = 0);
// Hops up, then flies to the player by itself.
void Collect(const LootData& loot, Point from);
}  // namespace Drops
