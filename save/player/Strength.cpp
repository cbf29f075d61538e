// Calculates how strong the player's hero is. The hero's table row contains the values without bonuses. Levels, gear,
// sets, stars, artifacts and the pet increase them.
//
// The stats of gear and sets are in percent, such as 5. All other bonuses are fractions, such as 0.05. HeroStats
// contains chances and the reduction of damage in percent.
#include "save/player/Strength.h"

#include "content/progression/Pet.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"

using Utils::GetArtifactBuff, SetEquipmentUtils::GetFourPieceBonus;

namespace {
constexpr float Percent = 100;

float IncreaseByPercent(float value, float percent) { return value * (1 + percent / Percent); }

// Returns the total value of a stat on the worn gear, for example 20 damage or 5 percent.
float GetGearStat(Stat stat) {
    for (const StatData& gearStat : Utils::GetWornEquipmentStats())
        if (gearStat.Type == stat) return gearStat.Value;
    return 0;
}

float GetArtifactPercent(ArtifactBuffType buff) { return GetArtifactBuff(buff) * Percent; }

float GetStarBonus(StarType star) { return Utils::GetStarBonuses(Save::Hero.SelectedHero())[star].Value; }

// Returns the hero's damage or health with all bonuses. `levelBonus` is the increase per level as a fraction.
float CalculateHeroStat(float baseValue, float levelBonus, Stat gearStat, Stat percentStat) {
    const SkinSave* ownedHero = Save::Skin.FindHero(Save::Hero.SelectedHero());
    const int level = ownedHero ? ownedHero->Level : 0;
    const float heroValue = baseValue * (1 + float(level) * levelBonus);
    return (heroValue + GetGearStat(gearStat)) * DamageUtils::GetBonusFactor(percentStat);
}
}  // namespace

float DamageUtils::GetDamageHero() {
    const HeroEntity& hero = Base::Hero[Save::Hero.SelectedHero()];
    return CalculateHeroStat(hero.Dmg, hero.PerDmg, Stat::Dmg, Stat::PerDmg);
}

float DamageUtils::GetMaxHpHero() {
    const HeroEntity& hero = Base::Hero[Save::Hero.SelectedHero()];
    return CalculateHeroStat(hero.Hp, hero.PerHp, Stat::Hp, Stat::PerHp);
}

// `stat` is PerDmg for the damage, or PerHp for the health.
float DamageUtils::GetBonusFactor(Stat stat) {
    const bool isHealth = stat == Stat::PerHp;
    float factor = 1 + GetGearStat(stat) / Percent;
    factor += GetArtifactBuff(isHealth ? ArtifactBuffType::Hp : ArtifactBuffType::Damage);
    const PetSave* pet = Save::Pet.FindPet(Save::Hero.Pet);
    if (pet) factor += PetUtils::GetPetBonus(pet->Id, pet->Level, stat);
    factor += SetEquipmentUtils::GetSetBonus(stat);
    factor += GetStarBonus(isHealth ? StarType::Hp : StarType::Dmg);
    return factor;
}

DamageUtils::HeroStats DamageUtils::GetHeroStats(const HeroEntity& hero) {
    // The player can borrow another hero for a battle. That hero has its own damage, but the health of the selected
    // hero.
    const bool isSelectedHero = hero.Id == Save::Hero.SelectedHero();
    const float speedBonus = GetArtifactBuff(ArtifactBuffType::Speed) + GetGearStat(Stat::SpeedMove) / Percent;
    HeroStats stats;
    stats.Dmg = isSelectedHero ? GetDamageHero() : hero.Dmg;
    stats.MaxHp = GetMaxHpHero();
    stats.RateCrit = hero.RateCrit + GetGearStat(Stat::RateCrit) + GetArtifactPercent(ArtifactBuffType::CritChance);
    stats.DmgCrit = hero.DmgCrit * (1 + GetArtifactBuff(ArtifactBuffType::Crit)) + GetGearStat(Stat::DmgCrit);
    stats.SpeedMove = hero.SpeedMove * (1 + speedBonus) * (1 + GetStarBonus(StarType::MoveSpeed));
    stats.RotateSpeed = IncreaseByPercent(hero.RotateSpeed, GetGearStat(Stat::SpeedRotation));
    stats.DmgNegate = GetGearStat(Stat::DmgNegate) + GetStarBonus(StarType::ReduceDmg) * Percent;
    stats.Luck = GetGearStat(Stat::Luck);
    return stats;
}

// Adds the effects that apply only in battles. The sets Super and Swat have two separate effects: GetBonusFactor() adds
// one that the hero screen also shows, and this function a second one of the same size.
DamageUtils::HeroStats DamageUtils::GetHeroBattleStats(const HeroEntity& hero) {
    using enum SetEquipmentType;
    const GameConfig& tuning = Tuning();
    HeroStats stats = GetHeroStats(hero);
    stats.Dmg = IncreaseByPercent(stats.Dmg, GetFourPieceBonus(Super, tuning.Super4_IncreaseDmg));
    stats.MaxHp = IncreaseByPercent(stats.MaxHp, GetFourPieceBonus(Swat, tuning.Swat4_IncreaseHP));
    stats.DmgCrit = IncreaseByPercent(stats.DmgCrit, GetFourPieceBonus(Iron, tuning.Iron4_IncreaseCritDmg));
    stats.DmgCrit += GetFourPieceBonus(Captain, tuning.Captain4_IncreaseCritDmg) +
                     GetFourPieceBonus(Thor, tuning.Thor4_IncreaseCritDmg);
    stats.RateCrit += GetFourPieceBonus(Wukong, tuning.Wukong4_IncreaseRateCrit) +
                      GetFourPieceBonus(Bat, tuning.Bat4_IncreaseRateCrit);
    stats.DmgNegate += GetArtifactPercent(ArtifactBuffType::ReduceTakeDamage);
    return stats;
}

float PetUtils::GetPetBonus(int petId, int petLevel, Stat stat) {
    const PetEntity* pet = Base::Pet.Find(petId);
    if (!pet) return 0;
    const float bonusPercent = pet->BaseStat(stat) + float(petLevel) * pet->PerLevelUpStat(stat);
    return bonusPercent / Percent;
}
