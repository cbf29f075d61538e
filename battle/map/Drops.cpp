#include "battle/map/Drops.h"

#include "battle/fight/Factory.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"
#include "save/Loot.h"

namespace {
// Creates a pickup at `from`. Returns nullptr if there is no template for the loot.
Pickup* Lay(const LootData& loot, Point from, const DropMotion& hop) {
    auto* looks = hop.ItemName.empty() ? Utils::GetItem(loot) : ResourceManager::LoadItem(hop.ItemName);
    if (!looks) return nullptr;
    auto* pickup = Pool::Spawn<Pickup>(*looks, Factory::S() ? *Factory::S()->posEnemy : World::GetScene());
    pickup->Owner().SetWorldPosition(from);
    pickup->Set(loot, hop);
    return pickup;
}
}  // namespace

void Drops::Spawn(const LootData& loot, Point origin, const DropMotion& motion) { Lay(loot, origin, motion); }

void Drops::SpawnAndCollect(const LootData& loot, Point origin) {
    if (Pickup* pickup = Lay(loot, origin, {.Offset = DropMotion::NoOffset})) pickup->CollectAutomatically();
}
