#include "battle/abilities/AbstractAbility.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/enemies/Enemy.h"
#include "battle/fighters/Hero.h"
#include "content/bosses/Titan.h"
#include "content/progression/SetBonus.h"
#include "engine/view/Puppet.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "save/player/Stats.h"

namespace {
// Returns the total bonus from the equipped items for one value of an ability, as a fraction.
float GetEquipmentBonus(int ability, AbilityUp valueType) {
    auto* row = Base::EquipmentAbilityBonusTable.Find(ability);
    if (!row || row->Bonus.Type != valueType) return 0;
    float total = 0;
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!piece.Equiped || piece.Type() == EquipmentType::MainWeapon) continue;
        for (int i = 0; i < int(piece.Bonus.size()); i++) {
            std::optional<StatData> bonus = piece.GetBonusStat(i);
            if (bonus && bonus->Type == Stat::Ability && int(bonus->Value) == ability) total += row->Bonus.Value / 100;
        }
    }
    return total;
}
}  // namespace

TitanModifiers TitanModifiers::MakeTitanSized() {
    return {.SizeFactor = 1 + Base::TitanConfig().GiantAbilitySizeMul, .AppliesHeroSizeBonus = false};
}

TitanModifiers TitanModifiers::MakeLargerAndStronger() {
    const TitanConfigEntity& titan = Base::TitanConfig();
    return {.SizeFactor = 1 + titan.GiantAbilitySizeMul, .DamageFactor = 1 + titan.GiantAbilityDmgMul};
}

void AbstractAbility::Init(ApplyAbility& abilityHost, const AbilityEntity& entity) {
    host = &abilityHost;
    hero = host->GetComponent<Hero>();
    Entity = &entity;
    Attributes = AbilityAtrData(entity.Base);
    if (hero->IsPlayer) {  // only the player has equipment and artifacts
        float artifact = Utils::GetArtifactBuff(ArtifactBuffType::Cooldown);
        Attributes.Cooldown *= 1 - artifact;
        cooldownBonus = artifact + GetEquipmentBonus(entity.Index, AbilityUp::Cooldown);
        dmgMulInEquipment = 1 + GetEquipmentBonus(entity.Index, AbilityUp::Dmg);
    }
    dmgMulInStar = 1 + hero->GetStarBonus(StarType::DmgMainSkill);
    OnLevelUp();
}

void AbstractAbility::UpLevel() {
    Attributes.UpLevel(*Entity);
    OnLevelUp();
}

TitanModifiers AbstractAbility::GetActiveTitanModifiers() const {
    return hero->IsTitan ? GetTitanModifiers() : TitanModifiers::MakeUnchanged();
}
bool AbstractAbility::IsInactive() const { return hero->IsDead() || GetActiveTitanModifiers().IsInactive; }

float AbstractAbility::GetBaseDmg() const {
    return GetDamageWithoutStarBonus() * dmgMulInStar * GetActiveTitanModifiers().DamageFactor;
}
float AbstractAbility::GetDamageWithoutStarBonus() const {
    return hero->Dmg * dmgMulInEquipment * (Attributes.Dmg > 0 ? Attributes.Dmg : 1);
}
float AbstractAbility::GetSize(float baseSize) const {
    TitanModifiers form = GetActiveTitanModifiers();
    return (baseSize + (form.AppliesHeroSizeBonus ? host->SizeBonus : 0)) * form.SizeFactor;
}
float AbstractAbility::GetDuration(float baseDuration) const { return baseDuration * host->DurationFactor; }

float AbstractAbility::GetCooldown(const Evolutions& evolutions) const {
    float factor = 1 - cooldownBonus - host->CooldownReduction;
    for (size_t i = 0; i < std::min(evolutions.size(), Entity->Cooldown.size()); i++)
        if (evolutions[i]) factor += Entity->Cooldown[i];
    return std::max(.05f, Attributes.Cooldown * std::max(factor, Tuning().AbilityCooldownCapacity));
}

void AbstractAbility::RunAbilityRoutine(Routine routine) { Run(std::move(routine), hero->GetTag("Ability")); }
void AbstractAbility::RunAbilityRoutine(RoutineHandle& handle, Routine routine) {
    Run(handle, std::move(routine), hero->GetTag("Ability"));
}
void AbstractAbility::RunUntilHeroDies(Routine routine) { Run(std::move(routine), hero->GetLifetimeTag()); }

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
    Human* nearest = nullptr;
    float nearestDistance = radius;
    for (Collider* collider : FindHostileFighters(Shape::MakeCircle(position, radius), hero)) {
        auto* fighter = collider->Owner().FindComponentInParents<Human>();
        if (!fighter || fighter->IsDead() || !collider->IsActive()) continue;
        if (filter && !filter(*fighter)) continue;
        float distance = Distance(fighter->Position(), position);
        if (distance > nearestDistance) continue;
        nearest = fighter;
        nearestDistance = distance;
    }
    return nearest;
}

void RepeatingAbility::OnLevelUp() {
    if (!cycle) RunAbilityRoutine(cycle, ActivateRepeatedly());
}

Routine RepeatingAbility::ActivateRepeatedly() {
    co_await Seconds(GetInitialDelay());
    for (;;) {
        co_await Until([this] { return !IsInactive() && ShouldActivate(); });
        Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
        bool playsAttackPose = Entity->Index >= Constant::HeroAbilityMin;  // true for hero abilities and main weapons
        if (playsAttackPose && hero->sa) hero->sa->PlayStrikePose();
        co_await Activate(evolutions);
        co_await Seconds(GetActivationInterval(evolutions));
    }
}
