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
HeroStats GetHeroStats(const HeroEntity& hero);
// Returns the stats in a battle. They include the effects of sets that start with the battle, and the artifact that
// reduces damage.
HeroStats GetHeroBattleStats(const HeroEntity& hero);
// Return the damage and the maximum health of the selected hero with all bonuses.
float GetDamageHero();
float GetMaxHpHero();
// Return the factors by which all bonuses increase the damage and the health.
float GetDamageFactor();
float GetHealthFactor();
// Returns the factor for the damage (PerDmg) or the health (PerHp).
inline float GetBonusStat(Stat stat) { return stat == Stat::PerHp ? GetHealthFactor() : GetDamageFactor(); }

}  // namespace DamageUtils

namespace SetEquipmentUtils {
// Returns how many pieces of a set the hero wears. Only pieces with the rarity Epic or better count.
int CountWornPieces(SetEquipmentType set);
inline int GetAmountTypeAbility(SetEquipmentType set) { return CountWornPieces(set); }
// Returns `bonus` if the hero wears at least four pieces of the set, otherwise 0.
float GetFourPieceBonus(SetEquipmentType set, float bonus);
// Returns the bonus of all sets to damage (PerDmg) or health (PerHp), as a fraction.
float GetSetBonus(Stat stat);
inline float GetBonusStat(Stat stat) { return GetSetBonus(stat); }
// Returns the translated description of the bonus for wearing this number of pieces.
std::string GetDescriptionSetEquipment(SetEquipmentType set, int pieceCount);
}  // namespace SetEquipmentUtils

namespace PetUtils {
// Returns the bonus of a pet to a stat, as a fraction. Returns 0 if the pet does not exist.
float GetPetBonus(int petId, int petLevel, Stat stat);
inline float GetStatMul(int petId, int petLevel, Stat stat) { return GetPetBonus(petId, petLevel, stat); }
}  // namespace PetUtils
