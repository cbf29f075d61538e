// Calculates how strong the player's hero is. The hero's table row contains the values without bonuses. Levels, gear,
// sets, stars, artifacts and the pet increase them.
#include "save/player/Strength.h"

#include "content/progression/Pet.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Stats.h"

namespace {
// Gear increases chances and percentage stats by its value in percent. All other bonuses are fractions.
constexpr float Percent = 100;

float GetGearStat(Stat stat) {
    for (const StatData& gearStat : Utils::GetWornEquipmentStats())
        if (gearStat.Type == stat) return gearStat.Value;
    return 0;
}

// Returns the bonus of the selected hero's stars, as a fraction.
float GetStarBonus(StarType star) { return Utils::GetStarBonuses(Save::Hero.Skin)[star].Value; }

// Returns the hero's damage or health, including level, gear and all percentage bonuses. `levelBonus` is the increase
// per level as a fraction.
float CalculateHeroStat(float baseValue, float levelBonus, Stat gearStat, Stat percentStat) {
    const SkinSave* ownedHero = Save::Skin.FindHero(Save::Hero.Skin);
    const int level = ownedHero ? ownedHero->Level : 0;
    const float heroValue = baseValue * (1 + float(level) * levelBonus);
    return (heroValue + GetGearStat(gearStat)) * DamageUtils::GetBonusFactor(percentStat);
}

// Adds up the bonuses of gear, artifact, pet, set and stars. Returns 1 if there are none.
float AddUpBonuses(Stat percentStat, ArtifactBuffType artifact, StarType star) {
    float factor = 1 + GetGearStat(percentStat) / Percent;
    factor += Utils::GetArtifactBuff(artifact);
    const PetSave* pet = Save::Pet.FindPet(Save::Hero.Pet);
    if (pet) factor += PetUtils::GetStatMul(pet->Id, pet->Level, percentStat);
    factor += SetEquipmentUtils::GetBonusStat(percentStat);
    factor += GetStarBonus(star);
    return factor;
}

// Returns `bonus` if the hero wears at least four pieces of the set, otherwise 0.
float GetFourPieceBonus(SetEquipmentType set, float bonus) {
    constexpr int requiredPieces = 4;
    return SetEquipmentUtils::CountWornPieces(set) >= requiredPieces ? bonus : 0;
}
}  // namespace

DamageUtils::HeroStats DamageUtils::GetHeroStats(const HeroEntity& hero) {
    using Utils::GetArtifactBuff;
    // The player can borrow another hero for a battle. That hero has its own damage, but the health of the selected
    // hero.
    const bool isSelectedHero = hero.Id == Save::Hero.Skin;
    const float speedBonus = GetArtifactBuff(ArtifactBuffType::Speed) + GetGearStat(Stat::SpeedMove) / Percent;
    HeroStats stats;
    stats.Dmg = isSelectedHero ? GetDamageHero() : hero.Dmg;
    stats.MaxHp = GetMaxHpHero();
    stats.RateCrit =
        hero.RateCrit + GetGearStat(Stat::RateCrit) + GetArtifactBuff(ArtifactBuffType::CritChance) * Percent;
    stats.DmgCrit = hero.DmgCrit * (1 + GetArtifactBuff(ArtifactBuffType::Crit)) + GetGearStat(Stat::DmgCrit);
    stats.SpeedMove = hero.SpeedMove * (1 + speedBonus) * (1 + GetStarBonus(StarType::MoveSpeed));
    stats.RotateSpeed = hero.RotateSpeed * (1 + GetGearStat(Stat::SpeedRotation) / Percent);
    stats.DmgNegate = GetGearStat(Stat::DmgNegate) + GetStarBonus(StarType::ReduceDmg) * Percent;
    stats.Luck = GetGearStat(Stat::Luck);
    return stats;
}

DamageUtils::HeroStats DamageUtils::GetHeroBattleStats(const HeroEntity& hero) {
    using enum SetEquipmentType;
    const GameConfig& tuning = Tuning();
    HeroStats stats = GetHeroStats(hero);
    // The sets Super and Swat count twice: GetHeroStats() already includes them, and they also have an effect that
    // starts with the battle.
    stats.Dmg *= 1 + GetFourPieceBonus(Super, tuning.Super4_IncreaseDmg) / Percent;
    stats.MaxHp *= 1 + GetFourPieceBonus(Swat, tuning.Swat4_IncreaseHP) / Percent;
    stats.DmgCrit *= 1 + GetFourPieceBonus(Iron, tuning.Iron4_IncreaseCritDmg) / Percent;
    stats.DmgCrit += GetFourPieceBonus(Captain, tuning.Captain4_IncreaseCritDmg) +
                     GetFourPieceBonus(Thor, tuning.Thor4_IncreaseCritDmg);
    stats.RateCrit += GetFourPieceBonus(Wukong, tuning.Wukong4_IncreaseRateCrit) +
                      GetFourPieceBonus(Bat, tuning.Bat4_IncreaseRateCrit);
    stats.DmgNegate += Utils::GetArtifactBuff(ArtifactBuffType::ReduceTakeDamage) * Percent;
    return stats;
}

float DamageUtils::GetDamageHero() {
    const HeroEntity& hero = Base::Hero[Save::Hero.Skin];
    return CalculateHeroStat(hero.Dmg, hero.PerDmg, Stat::Dmg, Stat::PerDmg);
}

float DamageUtils::GetMaxHpHero() {
    const HeroEntity& hero = Base::Hero[Save::Hero.Skin];
    return CalculateHeroStat(hero.Hp, hero.PerHp, Stat::Hp, Stat::PerHp);
}

float DamageUtils::GetBonusFactor(Stat stat) {
    const bool isHealth = stat == Stat::PerHp;
    return isHealth ? AddUpBonuses(stat, ArtifactBuffType::Hp, StarType::Hp)
                    : AddUpBonuses(stat, ArtifactBuffType::Damage, StarType::Dmg);
}

float SetEquipmentUtils::GetBonusStat(Stat stat) {
    if (stat == Stat::PerDmg) return GetFourPieceBonus(SetEquipmentType::Super, Tuning().Super4_IncreaseDmg) / Percent;
    if (stat == Stat::PerHp) return GetFourPieceBonus(SetEquipmentType::Swat, Tuning().Swat4_IncreaseHP) / Percent;
    return 0;
}

float PetUtils::GetStatMul(int petId, int petLevel, Stat stat) {
    const PetEntity* pet = Base::Pet.Find(petId);
    if (!pet) return 0;
    const float bonusPercent = pet->BaseStat(stat) + float(petLevel) * pet->PerLevelUpStat(stat);
    return bonusPercent / Percent;
}
