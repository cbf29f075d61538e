// Decides at random what an enemy drops when it dies.
#include "battle/enemies/KillLoot.h"

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EventDrops.h"
#include "battle/fight/BattleRules.h"
#include "content/battle/Drop.h"
#include "content/battle/Zone.h"
#include "content/progression/Equipment.h"
#include "framework/Draws.h"
#include "save/run/Zone.h"

namespace {
using MathExtension::Random;
using ZoneDrops = DropGGEEntity;

enum class DropKind { Coins, Diamonds, Equipment, Runes, Nothing };

DropKind DrawDropKind(const ZoneDrops& drops) {
    const float totalChance =
        drops.CoinDropChance + drops.DiamondDropChance + drops.EquipmentDropChance + drops.RuneDropChance;
    const float chanceOfNothing = 1 - totalChance;
    const std::vector<float> chancesInOrderOfDropKind{drops.CoinDropChance, drops.DiamondDropChance,
                                                      drops.EquipmentDropChance, drops.RuneDropChance, chanceOfNothing};
    return DropKind(MathExtension::RandomIndexRate(chancesInOrderOfDropKind));
}

LootData DrawCurrency(CurrencyType type, int minAmount, int maxAmount) {
    return {type, uint64_t(Random(minAmount, maxAmount))};
}

EquipmentData DrawEquipment(const ZoneDrops& drops) {
    const int equipmentId = Random(Base::GetDroppableEquipment())->Id;
    const auto rarity = RarityEquipment(drops.EquipmentRarityChance.PickRandomIndex());
    return {.Id = equipmentId, .Rarity = rarity};
}

// Returns random coins, diamonds, equipment or runes, or nullopt if the enemy drops none of them.
std::optional<LootData> DrawRandomLoot(const ZoneDrops& drops) {
    switch (DrawDropKind(drops)) {
        case DropKind::Coins:
            return DrawCurrency(CurrencyType::Coin, drops.CoinMin, drops.CoinMax);
        case DropKind::Diamonds:
            return DrawCurrency(CurrencyType::Diamond, drops.DiamondMin, drops.DiamondMax);
        case DropKind::Equipment:
            return LootData(DrawEquipment(drops));
        case DropKind::Runes:
            return DrawCurrency(CurrencyType::Rune, drops.RuneMin, drops.RuneMax);
        case DropKind::Nothing:
            break;
    }
    return std::nullopt;
}

LootType DrawExpOrb() {
    constexpr LootType orbs[] = {LootType::Exp1, LootType::Exp2, LootType::Exp3};
    const auto* level = Base::Exp.Find(Live::Zone.Level);
    return level ? orbs[level->DropRate.PickRandomIndex()] : LootType::Exp1;
}
}  // namespace

// Kills grant no experience in the boss levels of the campaign.
bool DoKillsGrantExperience() {
    const bool isCampaignBattle = BattleRules::GetCurrent().DropsLoot;  // only campaign battles drop loot
    if (!isCampaignBattle) return true;
    const auto* zone = Base::Zone.Find(Live::Zone.Zone);
    const auto* level = zone ? zone->Level.Find(Live::Zone.Level) : nullptr;
    const bool isBossLevel = level && level->Mission.Type == MissionType::KillBoss;
    return !isBossLevel;
}

void DropRandomLoot(const Enemy& killedEnemy) {
    BattleRules& rules = BattleRules::GetCurrent();
    if (!rules.DropsLoot) return;
    const Point position = killedEnemy.Position();
    const ZoneDrops& zoneDrops = Base::GetZoneDrops(Live::Zone.Zone);
    if (const auto item = DrawRandomLoot(zoneDrops)) rules.DropLoot(*item, position);
    if (DoKillsGrantExperience()) rules.DropLoot(LootData(DrawExpOrb()), position);
    for (const LootData& item : DrawEventLoot(killedEnemy.Entity->Id)) rules.DropLoot(item, position);
}
