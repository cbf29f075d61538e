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

// Returns random coins, diamonds, equipment or runes, or nullopt if the enemy drops none of them.
std::optional<LootData> DrawRandomLoot() {
    enum { Coins, Diamonds, Gear, Runes };
    const DropGGEEntity& zone = Base::GetZoneDrops(Live::Zone.Zone);
    std::vector<float> chances{zone.CoinDropChance, zone.DiamondDropChance, zone.EquipmentDropChance,
                               zone.RuneDropChance};
    float totalChance = 0;
    for (float chance : chances) totalChance += chance;
    chances.push_back(1 - totalChance);
    switch (MathExtension::RandomIndexRate(chances)) {
        case Coins:
            return LootData(CurrencyType::Coin, uint64_t(Random(zone.CoinMin, zone.CoinMax)));
        case Diamonds:
            return LootData(CurrencyType::Diamond, uint64_t(Random(zone.DiamondMin, zone.DiamondMax)));
        case Gear:
            return LootData(EquipmentData{Random(Base::GetDroppableEquipment())->Id,
                                          RarityEquipment(zone.EquipmentRarityChance.PickRandomIndex())});
        case Runes:
            return LootData(CurrencyType::Rune, uint64_t(Random(zone.RuneMin, zone.RuneMax)));
        default:
            return {};
    }
}

LootType GetRandomExpOrb() {
    auto* level = Base::Exp.Find(Live::Zone.Level);
    int orbIndex = level ? level->DropRate.PickRandomIndex() : 0;
    return LootType(int(LootType::Exp1) + orbIndex);
}

// Returns the event items that an enemy drops. Each active event adds its items with a certain probability.
std::vector<LootData> DrawEventLoot(int enemyId) {
    const GameConfig& config = Tuning();
    std::vector<LootData> loot;
    auto addIfDrawn = [&](int eventZone, bool isEventActive, float chance, LootType type, int count) {
        if (Live::Zone.ShouldDropEventTokens(eventZone, isEventActive) && RandomInRange(chance))
            loot.emplace_back(type, count);
    };
    if (enemyId != BatId && enemyId != ReaperId) {
        addIfDrawn(Constant::HalloweenZoneId, Save::Halloween.HalloweenEnable, config.NormalModePumpkinDropRate,
                   LootType::Pumpkin, config.Halloween_PumpkinDropNumber);
        addIfDrawn(Constant::ChristmasZoneId, Save::Christmas.ChristmasEnable, config.Christmas_NormalDropChristmasBox,
                   LootType::ChristmasBox, config.Christmas_DropChristmasBox);
    }
    bool isMedalRun = Live::Zone.Zone == Constant::NewHeroModeZoneId;
    addIfDrawn(Constant::NewHeroModeZoneId, Save::NewHeroMode.NewHeroEnable,
               isMedalRun ? 1 : config.NewHeroMode_MedalDropRate, LootType::MedalHeroMode,
               config.NewHeroMode_MedalDropNumberBase);
    return loot;
}
}  // namespace

bool DoKillsGrantExperience() {
    auto* zone = Base::Zone.Find(Live::Zone.Zone);
    auto* level = zone ? zone->Level.Find(Live::Zone.Level) : nullptr;
    return !BattleRules::GetCurrent().DropsLoot || !level || level->Mission.Type != MissionType::KillBoss;
}

void DropKillLoot(const Enemy& killedEnemy) {
    BattleRules& rules = BattleRules::GetCurrent();
    if (!rules.DropsLoot) return;
    Point position = killedEnemy.Position();
    if (auto item = DrawRandomLoot()) rules.DropLoot(*item, position);
    if (DoKillsGrantExperience()) rules.DropLoot(LootData(GetRandomExpOrb()), position);
    for (auto& item : DrawEventLoot(killedEnemy.Entity->Id)) rules.DropLoot(item, position);
}
