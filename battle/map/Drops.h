#pragma once
#include "battle/fight/DropMotion.h"
#include "content/Loot.h"
#include "engine/base/Geometry.h"

// What lies on the ground until somebody walks over it: coins, gear, potions, orbs of experience.
namespace Drops {
// Jumps from there to its place.
void Spawn(const LootData& loot, Point origin, const DropMotion& motion = {});
// Hops up, then flies to the player by itself.
void SpawnAndCollect(const LootData& loot, Point origin);
}  // namespace Drops
