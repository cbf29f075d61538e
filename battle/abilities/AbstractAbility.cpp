// The values that all abilities share: damage, size, duration and cooldown, including all bonuses of the hero.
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

// Artifacts shorten the cooldown twice: here, and as a part of `cooldownReduction`. The battles are balanced for this.
void AbstractAbility::ApplyEquipmentAndArtifacts() {
    const float artifactReduction = Utils::GetArtifactBuff(ArtifactBuffType::Cooldown);
    Attributes.Cooldown *= 1 - artifactReduction;
    cooldownReduction = artifactReduction + GetEquipmentBonus(Entity->Index, AbilityUp::Cooldown);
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
    const float abilityFactor = Attributes.Dmg > 0 ? Attributes.Dmg : 1;  // some abilities have no factor of their own
    return hero->Dmg * dmgMulInEquipment * abilityFactor;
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
    float cooldownFactor = 1 - cooldownReduction - host->CooldownReduction;
    for (size_t i = 0; i < std::min(evolutions.size(), Entity->Cooldown.size()); i++)
        if (evolutions[i]) cooldownFactor += Entity->Cooldown[i];  // negative if the evolution shortens the cooldown
    cooldownFactor = std::max(cooldownFactor, Tuning().AbilityCooldownCapacity);  // the smallest allowed factor
    return std::max(minCooldown, Attributes.Cooldown * cooldownFactor);
}

void AbstractAbility::RunAbilityRoutine(Routine routine) {
    Run(std::move(routine), hero->GetRoutineGroupTag("Ability"));
}
void AbstractAbility::RunAbilityRoutine(RoutineHandle& handle, Routine routine) {
    Run(handle, std::move(routine), hero->GetRoutineGroupTag("Ability"));
}
ScopedHold AbstractAbility::StartStoppableAbilityRoutine(Routine routine) {
    RoutineHandle handle;
    RunAbilityRoutine(handle, std::move(routine));
    return ScopedHold([handle] { handle.Kill(); });
}
void AbstractAbility::RunUntilHeroDies(Routine routine) { Run(std::move(routine), hero->GetLifetimeRoutineTag()); }

Evolutions AbstractAbility::GetUnlockedEvolutions(int index) const { return hero->GetUnlockedEvolutions(index); }

Strike AbstractAbility::MakeStrike(float damage) const { return AddLevelToStrike(::MakeStrike(*hero, damage)); }

Strike AbstractAbility::MakeNonCriticalStrike(float damage) const {
    return AddLevelToStrike(::MakeNonCriticalStrike(*hero, damage));
}

Strike AbstractAbility::AddLevelToStrike(Strike strike) const {
    strike.Level = Attributes.Level + int(std::ranges::count(GetUnlockedEvolutions(Entity->Index), true));
    return strike;
}
