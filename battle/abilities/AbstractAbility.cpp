// The values that all abilities share: damage, size, duration and cooldown, including all bonuses of the hero.
//
// There are two values for the damage of a hit:
// - GetAbilityDamage() is the hero's damage, multiplied by the factors of the equipment and of the ability's level.
// - GetBaseDmg() is the same value, multiplied by the factors of the hero's stars and of the titan form.
//
// Reductions of the cooldown are added up. Example: reductions of 10 % and 20 % shorten a cooldown of 10 to 7 seconds.
#include "battle/abilities/AbstractAbility.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/abilities/EquipmentBonus.h"
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"
#include "save/player/Stats.h"

void AbstractAbility::Init(ApplyAbility& abilityHost, const AbilityEntity& entity) {
    host = &abilityHost;
    hero = host->GetComponent<Hero>();
    Entity = &entity;
    Attributes = AbilityAtrData(entity.Base);
    if (hero->IsPlayer) ApplyEquipmentAndArtifacts();
    dmgMulInStar = 1 + hero->GetStarBonus(StarType::DmgMainSkill);
    OnLevelUp();
}

void AbstractAbility::ApplyEquipmentAndArtifacts() {
    // Artifacts count twice: here, and together with the reduction by equipment. The battles are balanced for this.
    const float artifactReduction = Utils::GetArtifactBuff(ArtifactBuffType::Cooldown);
    Attributes.Cooldown *= 1 - artifactReduction;
    cooldownReductionByGear = artifactReduction + GetEquipmentBonus(Entity->Index, AbilityUp::Cooldown);
    dmgMulInEquipment = 1 + GetEquipmentBonus(Entity->Index, AbilityUp::Dmg);
}

void AbstractAbility::UpLevel() {
    Attributes.UpLevel(*Entity);
    OnLevelUp();
}

TitanModifiers AbstractAbility::GetActiveTitanModifiers() const {
    return hero->IsTitan ? GetTitanModifiers() : TitanModifiers::CreateForUnchangedAbility();
}

bool AbstractAbility::IsUsable() const { return !hero->IsDead() && !GetActiveTitanModifiers().IsInactive; }

float AbstractAbility::GetAbilityDamage() const {
    const bool hasLevelFactor = Attributes.Dmg > 0;
    const float levelFactor = hasLevelFactor ? Attributes.Dmg : 1;
    return hero->Dmg * dmgMulInEquipment * levelFactor;
}

float AbstractAbility::GetBaseDmg() const {
    return GetAbilityDamage() * dmgMulInStar * GetActiveTitanModifiers().DamageFactor;
}

float AbstractAbility::GetSize(float baseSize) const {
    const TitanModifiers titanModifiers = GetActiveTitanModifiers();
    const float heroSizeBonus = titanModifiers.AppliesHeroSizeBonus ? host->SizeBonus : 0;
    return (baseSize + heroSizeBonus) * titanModifiers.SizeFactor;
}

float AbstractAbility::GetDuration(float baseDuration) const { return baseDuration * host->DurationFactor; }

float AbstractAbility::GetCooldown(const Evolutions& evolutions) const {
    constexpr float minCooldown = .05f;  // seconds
    const float minFactor = Tuning().AbilityCooldownCapacity;
    const float reductionByOtherAbilities = host->CooldownReduction;
    float factor = 1 - cooldownReductionByGear - reductionByOtherAbilities;
    for (size_t i = 0; i < std::min(evolutions.size(), Entity->Cooldown.size()); i++)
        if (evolutions[i]) factor += Entity->Cooldown[i];  // negative if the evolution shortens the cooldown
    return std::max(minCooldown, Attributes.Cooldown * std::max(factor, minFactor));
}

Evolutions AbstractAbility::GetUnlockedEvolutions() const { return hero->GetUnlockedEvolutions(Entity->Index); }

Strike AbstractAbility::MakeStrike(float damage) const { return AddLevelToStrike(::MakeStrike(*hero, damage)); }

Strike AbstractAbility::MakeNonCriticalStrike(float damage) const {
    return AddLevelToStrike(::MakeNonCriticalStrike(*hero, damage));
}

Strike AbstractAbility::AddLevelToStrike(Strike strike) const {
    strike.Level = Attributes.Level + int(std::ranges::count(GetUnlockedEvolutions(), true));
    return strike;
}
