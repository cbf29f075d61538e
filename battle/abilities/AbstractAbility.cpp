// What all abilities share: damage, size and cooldown with all bonuses, the search for targets, and the repeated
// activation.
#include "battle/abilities/AbstractAbility.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/abilities/EquipmentBonus.h"
#include "battle/enemies/Enemy.h"
#include "battle/fighters/Hero.h"
#include "content/bosses/Titan.h"
#include "engine/view/Puppet.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "save/player/Stats.h"

TitanModifiers TitanModifiers::CreateForTitanSizedAttack() {
    return {.SizeFactor = 1 + Base::TitanConfig().GiantAbilitySizeMul, .AppliesHeroSizeBonus = false};
}

TitanModifiers TitanModifiers::CreateForStrongerAttack() {
    const TitanConfigEntity& titan = Base::TitanConfig();
    return {.SizeFactor = 1 + titan.GiantAbilitySizeMul, .DamageFactor = 1 + titan.GiantAbilityDmgMul};
}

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
    float cooldownReduction = Utils::GetArtifactBuff(ArtifactBuffType::Cooldown);
    Attributes.Cooldown *= 1 - cooldownReduction;
    cooldownBonus = cooldownReduction + GetEquipmentBonus(Entity->Index, AbilityUp::Cooldown);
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

float AbstractAbility::GetBaseDmg() const {
    return GetAbilityDamage() * dmgMulInStar * GetActiveTitanModifiers().DamageFactor;
}
float AbstractAbility::GetAbilityDamage() const {
    const float abilityFactor = Attributes.Dmg > 0 ? Attributes.Dmg : 1;  // some abilities have no factor of their own
    return hero->Dmg * dmgMulInEquipment * abilityFactor;
}
float AbstractAbility::GetSize(float baseSize) const {
    TitanModifiers titanModifiers = GetActiveTitanModifiers();
    float heroSizeBonus = titanModifiers.AppliesHeroSizeBonus ? host->SizeBonus : 0;
    return (baseSize + heroSizeBonus) * titanModifiers.SizeFactor;
}
float AbstractAbility::GetDuration(float baseDuration) const { return baseDuration * host->DurationFactor; }

float AbstractAbility::GetCooldown(const Evolutions& evolutions) const {
    constexpr float minCooldown = .05f;  // seconds
    float cooldownFactor = 1 - cooldownBonus - host->CooldownReduction;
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

float AbstractAbility::SelectDamageFactor(const Collider& target, float eliteAndBossFactor, float heroFactor) {
    auto* enemy = target.Owner().FindComponentInParents<Enemy>();
    if (!enemy) return heroFactor;
    return enemy->Entity->Rarity == MonsterRarity::Normal ? 1 : eliteAndBossFactor;
}

Point AbstractAbility::GetProjectileOrigin() const {
    return (host->posWisp ? host->posWisp : &hero->Owner())->WorldPosition();
}

std::vector<Ref<Collider>> AbstractAbility::FindTargetsInRadius(float radius) const {
    auto found = FindHostileFighters(Shape::MakeCircle(hero->Position(), radius), hero);
    return {found.begin(), found.end()};
}

std::vector<Ref<Collider>> AbstractAbility::FindTargetsInRandomOrder(float radius) const {
    auto found = FindTargetsInRadius(radius);
    MathExtension::Shuffle(found);
    return found;
}

Human* AbstractAbility::FindNearestFighter(Point position, float radius,
                                           const std::function<bool(const Human&)>& filter) const {
    Human* nearestFighter = nullptr;
    float nearestDistance = radius;
    for (Collider* collider : FindHostileFighters(Shape::MakeCircle(position, radius), hero)) {
        auto* fighter = collider->Owner().FindComponentInParents<Human>();
        bool isTarget = fighter && !fighter->IsDead() && collider->IsActive() && (!filter || filter(*fighter));
        if (!isTarget) continue;
        float distance = Distance(fighter->Position(), position);
        if (distance <= nearestDistance) {
            nearestFighter = fighter;
            nearestDistance = distance;
        }
    }
    return nearestFighter;
}

void RepeatingAbility::OnLevelUp() {
    if (!cycle) RunAbilityRoutine(cycle, ActivateRepeatedly());
}

Routine RepeatingAbility::ActivateRepeatedly() {
    co_await Seconds(GetInitialDelay());
    for (;;) {
        co_await Until([this] { return IsUsable() && ShouldActivate(); });
        const Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
        PlayAttackPose();
        co_await Activate(evolutions);
        co_await Seconds(GetActivationInterval(evolutions));
    }
}

void RepeatingAbility::PlayAttackPose() const {
    const bool isFromCard = Entity->Index < Constant::HeroAbilityMin;
    if (!isFromCard && hero->figure) hero->figure->PlayStrikePose();
}
