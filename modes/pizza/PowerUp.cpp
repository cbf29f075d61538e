#include "modes/pizza/PowerUp.h"

#include "battle/fight/BattleRules.h"
#include "save/Tuning.h"

std::vector<PowerUp> PowerUp::GetAll() {
    const GameConfig& t = Tuning();
    return {{{LootType::Bomb, t.PerDmgBombBF}, t.RatioBombBF, t.LifeTimeBombBF},
            {{LootType::Ice, t.TimeIceBF}, t.RatioIceBF, t.LifeTimeIceBF},
            {{LootType::Shoe, t.PerSpeedShoeBF}, t.RatioShoeBF, t.LifeTimeShoeBF},
            {{LootType::Giantization, t.ValueGiantizationBF}, t.RatioGiantizationBF, t.LifeTimeGiantizationBF},
            {{LootType::Shield, t.PerHpShieldBF}, t.RatioShieldBF, t.LifeTimeShieldBF}};
}

void PowerUp::DropNear(Point position) const {
    BattleRules::GetCurrent().DropLoot(Loot, position, {.Lifetime = LifeTime});
}
