#include "modes/pizza/PowerUp.h"

#include "battle/fight/BattleRules.h"
#include "save/Tuning.h"

std::vector<PowerUp> PowerUp::GetAll() {
    const GameConfig& config = Tuning();
    const PowerUp bomb{
        .Loot = {LootType::Bomb, config.PerDmgBombBF}, .Chance = config.RatioBombBF, .LifeTime = config.LifeTimeBombBF};
    const PowerUp ice{
        .Loot = {LootType::Ice, config.TimeIceBF}, .Chance = config.RatioIceBF, .LifeTime = config.LifeTimeIceBF};
    const PowerUp shoe{.Loot = {LootType::Shoe, config.PerSpeedShoeBF},
                       .Chance = config.RatioShoeBF,
                       .LifeTime = config.LifeTimeShoeBF};
    const PowerUp giantPotion{.Loot = {LootType::Giantization, config.ValueGiantizationBF},
                              .Chance = config.RatioGiantizationBF,
                              .LifeTime = config.LifeTimeGiantizationBF};
    const PowerUp shield{.Loot = {LootType::Shield, config.PerHpShieldBF},
                         .Chance = config.RatioShieldBF,
                         .LifeTime = config.LifeTimeShieldBF};
    return {bomb, ice, shoe, giantPotion, shield};
}

void PowerUp::DropNear(Point position) const {
    BattleRules::GetCurrent().DropLoot(Loot, position, {.Lifetime = LifeTime});
}
