#include "battle/map/Drops.h"

#include "battle/fight/Factory.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"
#include "save/Loot.h"

namespace {
// Returns the template with this name. If the name is empty, returns the default template for the loot.
const Template* FindPickupTemplate(const LootData& loot, const std::string& templateName) {
    return templateName.empty() ? Utils::GetItem(loot) : ResourceManager::LoadItem(templateName);
}

// Returns the object that contains all enemies and pickups. In modes without enemies, this is the scene.
Object& GetBattlefield() {
    const Factory* factory = Factory::GetCurrent();
    return factory ? *factory->posEnemy : World::GetScene();
}

// Creates a pickup at `position`. Returns nullptr if there is no template for the loot.
Pickup* SpawnPickup(const LootData& loot, Point position, const DropMotion& motion) {
    const Template* pickupTemplate = FindPickupTemplate(loot, motion.TemplateName);
    if (!pickupTemplate) return nullptr;
    auto* pickup = Pool::Spawn<Pickup>(*pickupTemplate, GetBattlefield());
    pickup->Owner().SetWorldPosition(position);
    pickup->StartDrop(loot, motion);
    return pickup;
}
}  // namespace

void Drops::SpawnLoot(const LootData& loot, Point origin, const DropMotion& motion) {
    SpawnPickup(loot, origin, motion);
}

void Drops::SpawnAutoCollectedLoot(const LootData& loot, Point origin) {
    if (Pickup* pickup = SpawnPickup(loot, origin, {.Offset = DropMotion::NoOffset})) pickup->EnableAutoCollect();
}
