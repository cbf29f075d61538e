/*
 * Builds the list of power-ups anew from the tuning values on each call, and drops one through the
 * battle rules. ZoneBattleFood uses the list twice: it rolls the chance of each entry when an
 * enemy dies, and draws a single entry for a crate.
 */
#include "modes/pizza/PowerUp.h"

#include "battle/fight/BattleRules.h"
#include "save/Tuning.h"

std::vector<PowerUp> PowerUp::GetAll() {
    const GameConfig& config = Tuning();
    const LootData bomb(LootType::Bomb, config.PerDmgBombBF);
    const LootData ice(LootType::Ice, config.TimeIceBF);
    const LootData shoe(LootType::Shoe, config.PerSpeedShoeBF);
    const LootData giantPotion(LootType::Giantization, config.ValueGiantizationBF);
    const LootData shield(LootType::Shield, config.PerHpShieldBF);
    return {{.Loot = bomb, .Chance = config.RatioBombBF, .LifeTime = config.LifeTimeBombBF},
            {.Loot = ice, .Chance = config.RatioIceBF, .LifeTime = config.LifeTimeIceBF},
            {.Loot = shoe, .Chance = config.RatioShoeBF, .LifeTime = config.LifeTimeShoeBF},
            {.Loot = giantPotion, .Chance = config.RatioGiantizationBF, .LifeTime = config.LifeTimeGiantizationBF},
            {.Loot = shield, .Chance = config.RatioShieldBF, .LifeTime = config.LifeTimeShieldBF}};
}

void PowerUp::DropNear(Point position) const {
    // Passes the lifetime along with the loot, whereas a crate gets the loot alone.
    BattleRules::GetCurrent().DropLoot(Loot, position, {.Lifetime = LifeTime});
}
