// The values that all abilities share: damage, size, duration and cooldown, including the bonuses of the hero.
//
// The damage of a hit is a product:
//
//     hero * equipment * level of the ability                        GetDamageWithoutBoosts()
//     hero * equipment * level of the ability * stars * titan form   GetFullDamage()
//
// The reductions of the cooldown are added up, up to a maximum. Example: reductions of 10 % and 20 % shorten a cooldown
// of 10 to 7 seconds. Only artifacts count twice: they also shorten the cooldown to which these reductions apply.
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
    SetStarFactor(1 + hero->GetStarBonus(StarType::DmgMainSkill));
    OnLevelUp();
}

// Only the player has equipment and artifacts.
void AbstractAbility::ApplyEquipmentAndArtifacts() {
    const float artifactReduction = Utils::GetArtifactBuff(ArtifactBuffType::Cooldown);
    Attributes.Cooldown *= 1 - artifactReduction;  // the first of two times; the battles are balanced for this
    cooldownReductionByGear = artifactReduction + GetEquipmentBonus(Entity->Index, AbilityUp::Cooldown);
    SetEquipmentFactor(1 + GetEquipmentBonus(Entity->Index, AbilityUp::Dmg));
}

void AbstractAbility::UpLevel() {
    Attributes.UpLevel(*Entity);
    OnLevelUp();
}

TitanModifiers AbstractAbility::GetActiveTitanModifiers() const {
    return hero->IsTitan ? GetTitanModifiers() : TitanModifiers::CreateForUnchangedAbility();
}

bool AbstractAbility::IsUsable() const { return !hero->IsDead() && !GetActiveTitanModifiers().IsInactive; }

float AbstractAbility::GetDamageWithoutBoosts() const {
    const bool dependsOnLevel = Attributes.Dmg > 0;
    const float levelFactor = dependsOnLevel ? Attributes.Dmg : 1;
    return hero->Dmg * GetEquipmentFactor() * levelFactor;
}

float AbstractAbility::GetFullDamage() const {
    return GetDamageWithoutBoosts() * GetStarFactor() * GetActiveTitanModifiers().DamageFactor;
}

float AbstractAbility::GetSize(float baseSize) const {
    const TitanModifiers titanModifiers = GetActiveTitanModifiers();
    const float heroSizeBonus = titanModifiers.AppliesHeroSizeBonus ? host->SizeBonus : 0;
    return (baseSize + heroSizeBonus) * titanModifiers.SizeFactor;
}

float AbstractAbility::GetDuration(float baseDuration) const { return baseDuration * host->DurationFactor; }

float AbstractAbility::GetCooldown(const Evolutions& evolutions) const {
    constexpr float minCooldown = .05f;  // seconds
    const float minRemainingShare = Tuning().AbilityCooldownCapacity;
    const float reductionByOtherAbilities = host->CooldownReduction;
    float remainingShare = 1 - cooldownReductionByGear - reductionByOtherAbilities;
    for (size_t branch = 0; branch < std::min(evolutions.size(), Entity->Cooldown.size()); branch++) {
        const float reductionByBranch = -Entity->Cooldown[branch];  // the table contains -.2 for a reduction by 20 %
        if (evolutions[branch]) remainingShare -= reductionByBranch;
    }
    return std::max(minCooldown, Attributes.Cooldown * std::max(remainingShare, minRemainingShare));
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
