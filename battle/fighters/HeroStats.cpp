// The stats of a hero and the evolutions of its abilities. PlayerStats.cpp adds the equipment, which only the player
// has.
#include "battle/fighters/Hero.h"
#include "framework/Draws.h"

// Loads the stats of the hero's type. Subclasses add the bonuses.
void Hero::LoadStats() {
    const HeroEntity& baseStats = *Entity;
    MaxHp = float(baseStats.Hp);
    Hp = MaxHp;
    BonusMaxHp = 0;
    Dmg.Base = baseStats.Dmg;
    SpeedMove.Base = baseStats.SpeedMove;
    RateCrit = baseStats.RateCrit;
    DmgCrit = baseStats.DmgCrit;
    DmgNegate = 0;  // armor
    Luck = 0;
    RotateSpeed.Base = baseStats.RotateSpeed;
    NumberInKnife = baseStats.NumberInKnife;  // two rings of knives can rotate around the hero
    NumberOutKnife = baseStats.NumberOutKnife;
}

void Hero::AddMaxHp(float amount) {
    const float healthFraction = Hp / MaxHp;
    const float wholeAmount = std::round(amount);
    BonusMaxHp += wholeAmount;
    MaxHp += wholeAmount;
    SetHp(healthFraction * MaxHp);
}

float Hero::GetStarBonus(StarType type) const {
    auto star = StatStar.find(type);
    return star == StatStar.end() ? 0 : star->second;
}

// `RateCrit` is the chance of a critical hit, and `DmgCrit` its damage, both in percent.
DamageData Hero::CreateHit() {
    DamageData hit{.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this};
    hit.IsCrit = MathExtension::RollChance(RateCrit / 100);
    if (hit.IsCrit) hit.Value *= DmgCrit / 100;
    return hit;
}

Evolutions Hero::GetUnlockedEvolutions(int abilityIndex) const {
    Evolutions evolutions{};
    if (IsTitan) return evolutions;
    for (int index = 0; index < int(evolutions.size()); index++)
        evolutions[size_t(index)] = LearntAbilities.HasEvolution(abilityIndex, index);
    return evolutions;
}
