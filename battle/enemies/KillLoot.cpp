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

// Coins, diamonds, a piece of gear or runes: one of them, and mostly nothing.
std::optional<LootData> Find() {
    enum { Coins, Diamonds, Gear, Runes };
    const DropGGEEntity& zone = Base::GetZoneDrops(Live::Zone.Zone);
    std::vector<float> chances{zone.CoinDropChance, zone.DiamondDropChance, zone.EquipmentDropChance,
                               zone.RuneDropChance};
    float sum = 0;
    for (float chance : chances) sum += chance;
    chances.push_back(1 - sum);
    switch (MathExtension::RandomIndexRate(chances)) {
        case Coins:
            return LootData(CurrencyType::Coin, uint64_t(Random(zone.CoinMin, zone.CoinMax)));
        case Diamonds:
            return LootData(CurrencyType::Diamond, uint64_t(Random(zone.DiamondMin, zone.DiamondMax)));
        case Gear:
            return LootData(EquipmentData{Random(Base::GetDroppableEquipment())->Id,
                                          RarityEquipment(zone.EquipmentRarityChance.DrawIndex())});
        case Runes:
            return LootData(CurrencyType::Rune, uint64_t(Random(zone.RuneMin, zone.RuneMax)));
        default:
            return {};
    }
}

LootType Orb() {
    auto* level = Base::Exp.Find(Live::Zone.Level);
    return LootType(int(LootType::Exp1) + (level ? level->DropRate.DrawIndex() : 0));
}

// What events let enemies carry.
std::vector<LootData> Keepsakes(int enemy) {
    const GameConfig& t = Tuning();
    std::vector<LootData> found;
    auto mayCarry = [&](int eventZone, bool isOn, float chance, LootType what, int count) {
        if (Live::Zone.DropsTokensOf(eventZone, isOn) && RandomInRange(chance)) found.emplace_back(what, count);
    };
    if (enemy != BatId && enemy != ReaperId) {
        mayCarry(Constant::HalloweenZoneId, Save::Halloween.HalloweenEnable, t.NormalModePumpkinDropRate,
                 LootType::Pumpkin, t.Halloween_PumpkinDropNumber);
        mayCarry(Constant::ChristmasZoneId, Save::Christmas.ChristmasEnable, t.Christmas_NormalDropChristmasBox,
                 LootType::ChristmasBox, t.Christmas_DropChristmasBox);
    }
    bool isMedalRun = Live::Zone.Zone == Constant::NewHeroModeZoneId;
    mayCarry(Constant::NewHeroModeZoneId, Save::NewHeroMode.NewHeroEnable, isMedalRun ? 1 : t.NewHeroMode_MedalDropRate,
             LootType::MedalHeroMode, t.NewHeroMode_MedalDropNumberBase);
    return found;
}
}  // namespace

bool HasExpFromKills() {
    auto* zone = Base::Zone.Find(Live::Zone.Zone);
    auto* level = zone ? zone->Level.Find(Live::Zone.Level) : nullptr;
    return !BattleRules::S().DropsLoot || !level || level->Mission.Type != MissionType::KillBoss;
}

void DropKillLoot(const Enemy& enemy) {
    BattleRules& rules = BattleRules::S();
    if (!rules.DropsLoot) return;
    Point where = enemy.Position();
    if (auto find = Find()) rules.DropLoot(*find, where);
    if (HasExpFromKills()) rules.DropLoot(LootData(Orb()), where);
    for (auto& keepsake : Keepsakes(enemy.Entity->Id)) rules.DropLoot(keepsake, where);
}
