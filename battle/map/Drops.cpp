#include "battle/map/Drops.h"

#include "battle/fight/Factory.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"
#include "save/Loot.h"

namespace {
// Creates a pickup at `position`. Returns nullptr if there is no template for the loot.
Pickup* SpawnPickup(const LootData& loot, Point position, const DropMotion& motion) {
    const bool hasSpecialItem = !motion.ItemName.empty();
    const Template* itemTemplate = hasSpecialItem ? ResourceManager::LoadItem(motion.ItemName) : Utils::GetItem(loot);
    if (!itemTemplate) return nullptr;
    Factory* factory = Factory::GetCurrent();
    Object& parent = factory ? *factory->posEnemy : World::GetScene();
    auto* pickup = Pool::Spawn<Pickup>(*itemTemplate, parent);
    pickup->Owner().SetWorldPosition(position);
    pickup->Set(loot, motion);
    return pickup;
}
}  // namespace

void Drops::SpawnLoot(const LootData& loot, Point origin, const DropMotion& motion) {
    SpawnPickup(loot, origin, motion);
}

void Drops::SpawnAutoCollectedLoot(const LootData& loot, Point origin) {
    if (Pickup* pickup = SpawnPickup(loot, origin, {.Offset = DropMotion::NoOffset})) pickup->EnableAutoCollect();
}
