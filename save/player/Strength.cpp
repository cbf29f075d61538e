// Calculates how strong the player's hero is. The hero's table row contains the values without bonuses. Levels, gear,
// sets, stars, artifacts and the pet increase them. BattleStrength.cpp adds the effects that apply only in battles.
//
// Bonuses that multiply a value are fractions, such as 0.05. Chances, critical damage and the reduction of damage are
// percentages, such as 5, and are added up. The names of the functions below contain the unit of their result.
#include "save/player/Strength.h"

#include "content/progression/Pet.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"

namespace {
constexpr float Percent = 100;

// Returns the total value of a stat on the worn gear. This is an amount, such as 20 damage, or a percentage.
float GetGearValue(Stat stat) {
    for (const StatData& gearStat : Utils::GetWornEquipmentStats())
        if (gearStat.Type == stat) return gearStat.Value;
    return 0;
}
float GetGearPercent(Stat stat) { return GetGearValue(stat); }
float GetGearFraction(Stat stat) { return GetGearPercent(stat) / Percent; }

float GetArtifactFraction(ArtifactBuffType buff) { return Utils::GetArtifactBuff(buff); }
float GetArtifactPercent(ArtifactBuffType buff) { return GetArtifactFraction(buff) * Percent; }

float GetStarFraction(StarType star) { return Utils::GetStarBonuses(Save::Hero.SelectedHero())[star].Value; }
float GetStarPercent(StarType star) { return GetStarFraction(star) * Percent; }

float GetPetFraction(Stat stat) {
    const PetSave* pet = Save::Pet.FindPet(Save::Hero.Pet);
    return pet ? PetUtils::GetPetBonus(pet->Id, pet->Level, stat) : 0;
}

// Returns a value of the selected hero at the hero's level, without any other bonuses.
float GetValueAtHeroLevel(float valueAtFirstLevel, float increasePerLevel) {
    const SkinSave* ownedHero = Save::Skin.FindHero(Save::Hero.SelectedHero());
    const int level = ownedHero ? ownedHero->Level : 0;
    return valueAtFirstLevel * (1 + float(level) * increasePerLevel);
}
}  // namespace

float DamageUtils::GetDamageFactor() {
    return 1 + GetGearFraction(Stat::PerDmg) + GetArtifactFraction(ArtifactBuffType::Damage) +
           GetPetFraction(Stat::PerDmg) + SetEquipmentUtils::GetSetBonus(Stat::PerDmg) + GetStarFraction(StarType::Dmg);
}

float DamageUtils::GetHealthFactor() {
    return 1 + GetGearFraction(Stat::PerHp) + GetArtifactFraction(ArtifactBuffType::Hp) + GetPetFraction(Stat::PerHp) +
           SetEquipmentUtils::GetSetBonus(Stat::PerHp) + GetStarFraction(StarType::Hp);
}

float DamageUtils::GetDamageHero() {
    const HeroEntity& hero = Base::Hero[Save::Hero.SelectedHero()];
    return (GetValueAtHeroLevel(hero.Dmg, hero.PerDmg) + GetGearValue(Stat::Dmg)) * GetDamageFactor();
}

float DamageUtils::GetMaxHpHero() {
    const HeroEntity& hero = Base::Hero[Save::Hero.SelectedHero()];
    return (GetValueAtHeroLevel(hero.Hp, hero.PerHp) + GetGearValue(Stat::Hp)) * GetHealthFactor();
}

DamageUtils::HeroStats DamageUtils::GetHeroStats(const HeroEntity& hero) {
    // The player can borrow another hero for a battle. That hero has its own damage, but the health of the selected
    // hero.
    const bool isSelectedHero = hero.Id == Save::Hero.SelectedHero();
    const float speedBonus = GetArtifactFraction(ArtifactBuffType::Speed) + GetGearFraction(Stat::SpeedMove);
    HeroStats stats;
    stats.Dmg = isSelectedHero ? GetDamageHero() : hero.Dmg;
    stats.MaxHp = GetMaxHpHero();
    stats.RateCrit = hero.RateCrit + GetGearPercent(Stat::RateCrit) + GetArtifactPercent(ArtifactBuffType::CritChance);
    stats.DmgCrit = hero.DmgCrit * (1 + GetArtifactFraction(ArtifactBuffType::Crit)) + GetGearPercent(Stat::DmgCrit);
    stats.SpeedMove = hero.SpeedMove * (1 + speedBonus) * (1 + GetStarFraction(StarType::MoveSpeed));
    stats.RotateSpeed = hero.RotateSpeed * (1 + GetGearFraction(Stat::SpeedRotation));
    stats.DmgNegate = GetGearPercent(Stat::DmgNegate) + GetStarPercent(StarType::ReduceDmg);
    stats.Luck = GetGearValue(Stat::Luck);
    return stats;
}

float PetUtils::GetPetBonus(int petId, int petLevel, Stat stat) {
    const PetEntity* pet = Base::Pet.Find(petId);
    if (!pet) return 0;
    const float bonusPercent = pet->BaseStat(stat) + float(petLevel) * pet->PerLevelUpStat(stat);
    return bonusPercent / Percent;
}
