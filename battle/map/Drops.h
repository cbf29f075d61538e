#pragma once
#include "battle/fight/DropMotion.h"
#include "content/Loot.h"
#include "engine/base/Geometry.h"

// Creates loot on the ground that heroes pick up, for example coins, equipment, potions and experience orbs.
namespace Drops {
// Spawns the loot at `origin`, from where it jumps to its final position.
void SpawnLoot(const LootData& loot, Point origin, const DropMotion& motion = {});
// Spawns loot that flies to the player automatically after landing.
void SpawnAutoCollectedLoot(const LootData& loot, Point origin);
}  // namespace Drops
