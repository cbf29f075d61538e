#include "battle/map/Drops.h"

#include "battle/fight/Factory.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/ResourceManager.h"
#include "save/Loot.h"

namespace {
// Nothing if there is no such item.
Pickup* Lay(const LootData& loot, Point from, const Hop& hop) {
    auto* looks = hop.Looks.empty() ? Utils::GetItem(loot) : ResourceManager::LoadItem(hop.Looks);
    if (!looks) return nullptr;
    auto* pickup = Pool::Spawn<Pickup>(*looks, Factory::S() ? *Factory::S()->posEnemy : World::GetScene());
    pickup->Owner().SetWorldPosition(from);
    pickup->Set(loot, hop);
    return pickup;
}
}  // namespace

void Drops::Spawn(const LootData& loot, Point from, const Hop& hop) { Lay(loot, from, hop); }

void Drops::Collect(const LootData& loot, Point from) {
    if (Pickup* pickup = Lay(loot, from, {.By = Hop::OnTheSpot})) pickup->Collect();
}
