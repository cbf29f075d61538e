// The items of events that killed enemies drop, each with its own probability.
#include "battle/enemies/EventDrops.h"

#include "content/battle/Enemy.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/run/Zone.h"

namespace {
// The items of an event that enemies drop with a certain probability.
struct EventDrop {
    int EventZone;  // in this zone, enemies also drop the items while the event is not active
    bool IsEventActive;
    float Chance;
    LootData Items;
};

EventDrop GetPumpkinDrop() {
    return {.EventZone = Constant::HalloweenZoneId,
            .IsEventActive = Save::Halloween.HalloweenEnable,
            .Chance = Tuning().NormalModePumpkinDropRate,
            .Items = {LootType::Pumpkin, Tuning().Halloween_PumpkinDropNumber}};
}

EventDrop GetChristmasBoxDrop() {
    return {.EventZone = Constant::ChristmasZoneId,
            .IsEventActive = Save::Christmas.ChristmasEnable,
            .Chance = Tuning().Christmas_NormalDropChristmasBox,
            .Items = {LootType::ChristmasBox, Tuning().Christmas_DropChristmasBox}};
}

EventDrop GetMedalDrop() {
    const bool isEventRun = Live::Zone.Zone == Constant::NewHeroModeZoneId;
    return {.EventZone = Constant::NewHeroModeZoneId,
            .IsEventActive = Save::NewHeroMode.NewHeroEnable,
            .Chance = isEventRun ? 1 : Tuning().NewHeroMode_MedalDropRate,
            .Items = {LootType::MedalHeroMode, Tuning().NewHeroMode_MedalDropNumberBase}};
}

// Returns the event items that an enemy can drop while their events are active.
std::vector<EventDrop> GetEventDrops(int enemyId) {
    const bool belongsToFlock = enemyId == BatId;
    const bool hasOwnHolidayDrops = enemyId == ReaperId;
    if (belongsToFlock || hasOwnHolidayDrops) return {GetMedalDrop()};
    return {GetPumpkinDrop(), GetChristmasBoxDrop(), GetMedalDrop()};
}

bool IsAvailable(const EventDrop& drop) { return Live::Zone.ShouldDropEventTokens(drop.EventZone, drop.IsEventActive); }
}  // namespace

std::vector<LootData> DrawEventLoot(int enemyId) {
    std::vector<LootData> loot;
    for (const EventDrop& drop : GetEventDrops(enemyId)) {
        const bool isDropped = IsAvailable(drop) && MathExtension::RollChance(drop.Chance);
        if (isDropped) loot.push_back(drop.Items);
    }
    return loot;
}
