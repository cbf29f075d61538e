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
// What the bonus lines of the worn gear add to an ability, as a fraction.
float BonusInEquipment(int ability, AbilityUp what) {
    auto* row = Base::EquipmentAbilityBonusTable.Find(ability);
    if (!row || row->Bonus.Type != what) return 0;
    float sum = 0;
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!piece.Equiped || piece.Type() == EquipmentType::MainWeapon) continue;
        for (int line = 0; line < int(piece.Bonus.size()); line++) {
            std::optional<StatData> bonus = piece.GetBonusStat(line);
            if (bonus && bonus->Type == Stat::Ability && int(bonus->Value) == ability) sum += row->Bonus.Value / 100;
        }
    }
    return sum;
}
}  // namespace

TitanForm TitanForm::Giant() { return {.Size = 1 + Base::TitanConfig().GiantAbilitySizeMul, .HasSizeBonus = false}; }

TitanForm TitanForm::Mighty() {
    const TitanConfigEntity& titan = Base::TitanConfig();
    return {.Size = 1 + titan.GiantAbilitySizeMul, .Damage = 1 + titan.GiantAbilityDmgMul};
}

void AbstractAbility::Init(ApplyAbility& carrier, const AbilityEntity& entity) {
    host = &carrier;
    hero = host->Get<Hero>();
    Entity = &entity;
    Attributes = AbilityAtrData(entity.Base);
    if (hero->IsPlayer) {  // it is he who wears the gear and owns the artifacts
        float artifact = Utils::GetArtifactBuff(ArtifactBuffType::Cooldown);
        Attributes.Cooldown *= 1 - artifact;
        cooldownBonus = artifact + BonusInEquipment(entity.Index, AbilityUp::Cooldown);
        dmgMulInEquipment = 1 + BonusInEquipment(entity.Index, AbilityUp::Dmg);
    }
    dmgMulInStar = 1 + hero->StarBonus(StarType::DmgMainSkill);
    OnLevel();
}

void AbstractAbility::UpLevel() {
    Attributes.UpLevel(*Entity);
    OnLevel();
}

TitanForm AbstractAbility::Form() const { return hero->IsTitan ? AsTitan() : TitanForm::Unchanged(); }
bool AbstractAbility::IsAtRest() const { return hero->IsDead() || Form().IsAtRest; }

float AbstractAbility::GetBaseDmg() const { return SkillDmg() * dmgMulInStar * Form().Damage; }
float AbstractAbility::SkillDmg() const {
    return hero->Dmg * dmgMulInEquipment * (Attributes.Dmg > 0 ? Attributes.Dmg : 1);
}
float AbstractAbility::GetSize(float size) const {
    TitanForm form = Form();
    return (size + (form.HasSizeBonus ? host->SizeBonus : 0)) * form.Size;
}
float AbstractAbility::GetDuration(float seconds) const { return seconds * host->DurationFactor; }

float AbstractAbility::GetCooldown(const Evolutions& has) const {
    float factor = 1 - cooldownBonus - host->CooldownReduction;
    for (size_t i = 0; i < std::min(has.size(), Entity->Cooldown.size()); i++)
        if (has[i]) factor += Entity->Cooldown[i];
    return std::max(.05f, Attributes.Cooldown * std::max(factor, Tuning().AbilityCooldownCapacity));
}

void AbstractAbility::RunWithHero(Routine routine) { Run(std::move(routine), hero->TagOf("Ability")); }
void AbstractAbility::RunWithHero(RoutineHandle& handle, Routine routine) {
    Run(handle, std::move(routine), hero->TagOf("Ability"));
}
void AbstractAbility::KeepUp(Routine routine) { Run(std::move(routine), hero->TagOfLife()); }

Evolutions AbstractAbility::EvolutionsOf(int index) const { return hero->EvolutionsOf(index); }

Strike AbstractAbility::StrikeOf(float damage) const { return AtItsLevel(::StrikeOf(*hero, damage)); }

Strike AbstractAbility::PlainStrikeOf(float damage) const { return AtItsLevel(::PlainStrikeOf(*hero, damage)); }

Strike AbstractAbility::AtItsLevel(Strike strike) const {
    strike.Level = Attributes.Level + int(std::ranges::count(EvolutionsOf(Entity->Index), true));
    return strike;
}

float AbstractAbility::ShareOf(const Collider& target, float strongEnemy, float hero) {
    auto* enemy = target.Owner().FindInParents<Enemy>();
    if (!enemy) return hero;
    return enemy->Entity->Rarity == MonsterRarity::Normal ? 1 : strongEnemy;
}

Point AbstractAbility::Muzzle() const { return (host->posWisp ? host->posWisp : &hero->Owner())->WorldPosition(); }

std::vector<Ref<Collider>> AbstractAbility::Near(float radius) const {
    auto found = FindTargets(Shape::Circle(hero->Position(), radius), hero);
    return {found.begin(), found.end()};
}

std::vector<Ref<Collider>> AbstractAbility::Targets(float radius) const {
    auto found = Near(radius);
    MathExtension::Shuffle(found);
    return found;
}

Human* AbstractAbility::Nearest(Point from, float radius, const std::function<bool(const Human&)>& fits) const {
    Human* nearest = nullptr;
    for (Collider* c : FindTargets(Shape::Circle(from, radius), hero)) {
        auto* who = c->Owner().FindInParents<Human>();
        if (!who || who->IsDead() || !c->IsActive() || (fits && !fits(*who))) continue;
        float distance = Distance(who->Position(), from);
        if (distance <= radius) {
            nearest = who;
            radius = distance;
        }
    }
    return nearest;
}

void AbilityCycle::OnLevel() {
    if (!cycle) RunWithHero(cycle, Cycle());
}

Routine AbilityCycle::Cycle() {
    co_await Seconds(Delay());
    for (;;) {
        co_await Until([this] { return !IsAtRest() && IsWanted(); });
        Evolutions has = EvolutionsOf(Entity->Index);
        bool isByHand = Entity->Index >= Constant::HeroAbilityMin;  // his own ability, or his weapon
        if (isByHand && hero->sa) hero->sa->PlayStrikePose();
        co_await Act(has);
        co_await Seconds(Rest(has));
    }
}
