// What the player finds around the hero in a zone: boxes, barrels, and some experience at the start.
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Directions.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "save/Tuning.h"

namespace {
// Spawns a box or barrel near the player unless `parent` already contains `maxCount` objects.
void SpawnNearPlayer(const Template& prefab, Object& parent, int maxCount) {
    if (int(parent.Children().size()) >= maxCount) return;
    const Point position = GetFreePositionAround(GetPlayer()->Position(), Tuning().DistanceBoxSpawnToPlayer);
    Pool::Spawn(prefab, parent).SetWorldPosition(position);
}
}  // namespace

Routine ZoneLevels::SpawnBoxes() {
    for (;;) {
        SpawnNearPlayer(*boxPrbs, *boxes, Tuning().MaxBox);
        if (barrelPrb) SpawnNearPlayer(*barrelPrb, *barrels, MaxBarrels);
        co_await Seconds(Tuning().CooldownSpawnBox);
    }
}

// Drops a ring of experience orbs around the player.
void ZoneLevels::DropFirstOrbs() {
    constexpr int orbCount = 10;
    for (int i = 0; i < orbCount; i++) {
        const Vec offset = GetRandomDirection() * Constant::InitDropExpRadius;
        Drops::SpawnLoot(LootData(LootType::Exp1), GetPlayer()->Position() + offset);
    }
}
