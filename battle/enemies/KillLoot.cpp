#include "battle/enemies/KillLoot.h"

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "content/battle/Drop.h"
#include "content/battle/Zone.h"
#include "content/progression/Equipment.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/run/Zone.h"

namespace {
using MathExtension::Random;
using MathExtension::RandomInRange;

enum class DropKind { Coins, Diamonds, Equipment, Runes, Nothing };

DropKind DrawDropKind(const DropGGEEntity& zoneDrops) {
    // In the order of DropKind.
    std::vector<float> chances{zoneDrops.CoinDropChance, zoneDrops.DiamondDropChance, zoneDrops.EquipmentDropChance,
                               zoneDrops.RuneDropChance};
    float totalChance = 0;
    for (float chance : chances) totalChance += chance;
    const float chanceOfNothing = 1 - totalChance;
    chances.push_back(chanceOfNothing);
    return DropKind(MathExtension::RandomIndexRate(chances));
}

EquipmentData DrawEquipment(const DropGGEEntity& zoneDrops) {
    const int equipmentId = Random(Base::GetDroppableEquipment())->Id;
    const auto rarity = RarityEquipment(zoneDrops.EquipmentRarityChance.PickRandomIndex());
    return {.Id = equipmentId, .Rarity = rarity};
}

// Returns random coins, diamonds, equipment or runes, or nullopt if the enemy drops none of them.
std::optional<LootData> DrawRandomLoot() {
    const DropGGEEntity& zoneDrops = Base::GetZoneDrops(Live::Zone.Zone);
    switch (DrawDropKind(zoneDrops)) {
        case DropKind::Coins:
            return LootData(CurrencyType::Coin, uint64_t(Random(zoneDrops.CoinMin, zoneDrops.CoinMax)));
        case DropKind::Diamonds:
            return LootData(CurrencyType::Diamond, uint64_t(Random(zoneDrops.DiamondMin, zoneDrops.DiamondMax)));
        case DropKind::Equipment:
            return LootData(DrawEquipment(zoneDrops));
        case DropKind::Runes:
            return LootData(CurrencyType::Rune, uint64_t(Random(zoneDrops.RuneMin, zoneDrops.RuneMax)));
        case DropKind::Nothing:
            break;
    }
    return std::nullopt;
}

LootType GetRandomExpOrb() {
    auto* level = Base::Exp.Find(Live::Zone.Level);
    int orbIndex = level ? level->DropRate.PickRandomIndex() : 0;
    return LootType(int(LootType::Exp1) + orbIndex);
}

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

// Returns the event items that an enemy drops.
std::vector<LootData> DrawEventLoot(int enemyId) {
    std::vector<EventDrop> possibleDrops;
    const bool carriesHolidayItems = enemyId != BatId && enemyId != ReaperId;
    if (carriesHolidayItems) possibleDrops = {GetPumpkinDrop(), GetChristmasBoxDrop()};
    possibleDrops.push_back(GetMedalDrop());

    std::vector<LootData> loot;
    for (const EventDrop& drop : possibleDrops) {
        const bool isPossible = Live::Zone.ShouldDropEventTokens(drop.EventZone, drop.IsEventActive);
        if (isPossible && RandomInRange(drop.Chance)) loot.push_back(drop.Items);
    }
    return loot;
}
}  // namespace

bool DoKillsGrantExperience() {
    const auto* zone = Base::Zone.Find(Live::Zone.Zone);
    const auto* level = zone ? zone->Level.Find(Live::Zone.Level) : nullptr;
    const bool isBossLevel = level && level->Mission.Type == MissionType::KillBoss;
    return !isBossLevel || !BattleRules::GetCurrent().DropsLoot;
}

void DropKillLoot(const Enemy& killedEnemy) {
    BattleRules& rules = BattleRules::GetCurrent();
    if (!rules.DropsLoot) return;
    Point position = killedEnemy.Position();
    if (auto item = DrawRandomLoot()) rules.DropLoot(*item, position);
    if (DoKillsGrantExperience()) rules.DropLoot(LootData(GetRandomExpOrb()), position);
    for (auto& item : DrawEventLoot(killedEnemy.Entity->Id)) rules.DropLoot(item, position);
}
