#pragma once
#include "content/Stats.h"
#include "content/battle/Hero.h"
#include "content/progression/Equipment.h"

// How strong the chosen hero is with all that he wears. Battles begin with these numbers, and his screen shows them.
namespace DamageUtils {

// What a hero goes into battle with, in the player's gear. Shares are in percent.
struct HeroStats {
    float Dmg = 0, MaxHp = 0, RateCrit = 0, DmgCrit = 0, SpeedMove = 0, RotateSpeed = 0, DmgNegate = 0, Luck = 0;
};
HeroStats GetStats(const HeroEntity& hero);
// The same with what the battle itself adds to it: four pieces of a set, an artifact.
HeroStats GetStatsInBattle(const HeroEntity& hero);
float GetDamageHero();
float GetMaxHpHero();
// What gear, artifact, pet, sets and stars together multiply his damage (PerDmg) or health (PerHp) with.
float GetBonusStat(Stat stat);

}  // namespace DamageUtils

namespace SetEquipmentUtils {
// How many pieces of a set he wears; those below Epic don't count.
int GetAmountTypeAbility(SetEquipmentType set);
// What complete fours of pieces add to a stat, as a fraction.
float GetBonusStat(Stat stat);
// What so many pieces of a set give, in words.
std::string GetDescriptionSetEquipment(SetEquipmentType set, int pieces);
}  // namespace SetEquipmentUtils

namespace PetUtils {
// What a pet adds to a stat of its hero, as a fraction; 0 for none.
float GetStatMul(int pet, int level, Stat stat);
}  // namespace PetUtils
