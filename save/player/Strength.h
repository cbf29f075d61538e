#pragma once
#include "content/Stats.h"
#include "content/battle/Hero.h"
#include "content/progression/Equipment.h"

// Calculates the stats of the selected hero with all bonuses. Used by battles and the hero screen.
namespace DamageUtils {

// The stats of a hero who wears the player's gear. Chances and bonuses are in percent.
struct HeroStats {
    float Dmg = 0, MaxHp = 0, RateCrit = 0, DmgCrit = 0, SpeedMove = 0, RotateSpeed = 0, DmgNegate = 0, Luck = 0;
};
HeroStats GetStats(const HeroEntity& hero);
// Returns the stats including bonuses that apply only in battle: sets of four pieces, and the artifact that reduces
// damage.
HeroStats GetStatsInBattle(const HeroEntity& hero);
float GetDamageHero();
float GetMaxHpHero();
// Returns the factor for damage (PerDmg) or health (PerHp) from gear, artifact, pet, sets and stars.
float GetBonusStat(Stat stat);

}  // namespace DamageUtils

namespace SetEquipmentUtils {
// Returns how many pieces of a set the hero wears. Only epic and better pieces count.
int GetAmountTypeAbility(SetEquipmentType set);
// Returns the bonus of sets with at least four worn pieces, as a fraction.
float GetBonusStat(Stat stat);
// Returns the translated description of the bonus for a number of pieces.
std::string GetDescriptionSetEquipment(SetEquipmentType set, int pieces);
}  // namespace SetEquipmentUtils

namespace PetUtils {
// Returns the bonus that a pet gives to a stat, as a fraction. Returns 0 if the pet does not exist.
float GetStatMul(int pet, int level, Stat stat);
}  // namespace PetUtils
