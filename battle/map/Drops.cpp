#include "battle/map/Drops.h"

#include "battle/fight/Factory.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "framework/ResourceManager.h"
#include "save/Loot.h"

namespace {
// Nothing if there is no such item.
Pickup* Lay(const LootData& loot, Point from, const Hop& hop) {
    auto* looks = hop.Looks.empty() ? Utils::GetItem(loot) : ResourceManager::LoadItem(hop.Looks);
    if (!looks) return nullptr;
    auto* pickup = Pool::Spawn<Pickup>(*looks, Factory::S() ? *Factory::S()->posEnemy : World::Scene());
    pickup->Owner().SetWorldPosition(from);
    pickup->Set(loot, hop);
    return pickup;
}
}  // namespace

void Drops::Spawn(const LootData& loot, Point where, float seconds) {
    using MathExtension::Random;
    Toss(loot, where, {.By = {Random(-1.f, 1.f), Random(-1.f, 1.f)}}, seconds);
}

void Drops::Toss(const LootData& loot, Point from, const Hop& hop, float seconds) {
    Pickup* pickup = Lay(loot, from, hop);
    if (pickup && seconds > 0) pickup->Spoil(seconds);
}

void Drops::Collect(const LootData& loot, Point from) {
    if (Pickup* pickup = Lay(loot, from, {.By = {0, .35f}})) pickup->Collect();
}
