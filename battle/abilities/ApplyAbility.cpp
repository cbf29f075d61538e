// Makes the abilities that a hero has learnt active. `LearntAbilities` stores only their levels, and this component has
// an object for each active ability. In each update:
// 1. ApplyLearntAbilities() compares both, and adds, levels up or removes active abilities.
// 2. ShowNewAbilities() shows the new ones above the hero, one after the other.
#include "battle/abilities/ApplyAbility.h"

#include "battle/abilities/UIAbilityEffect.h"
#include "battle/fight/BattleRules.h"
#include "battle/sets/SetEquipmentApplyAbility.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "save/Search.h"

COMPONENT(ApplyAbility);

void ApplyAbility::LearnStartAbilities(int weaponId) {
    const bool usesStars = BattleRules::GetCurrent().UsesStarLevels;
    const int levelsFromStars = usesStars ? int(hero->GetStarBonus(StarType::LevelMainSkill)) : 0;
    const int heroAbilityLevel = 1 + levelsFromStars;
    LearnAbilityIfNew(Constant::HeroAbilityMin + hero->Skin, heroAbilityLevel);
    if (weaponId != NoWeapon) LearnAbilityIfNew(Constant::WeaponAbilityMin + weaponId, /*level=*/1);
}

void ApplyAbility::LearnAbilityIfNew(int abilityIndex, int level) {
    const bool existsInThisBattle = BattleRules::GetCurrent().Abilities->Find(abilityIndex);
    const bool isNew = hero->LearntAbilities.GetLevelAbility(abilityIndex) == 0;
    if (existsInThisBattle && isNew) hero->LearntAbilities.SetAbility(abilityIndex, level);
}

void ApplyAbility::Update() {
    const std::vector<const AbilityEntity*> newLevels = ApplyLearntAbilities();
    if (BattleRules::GetCurrent().ShowsLearntAbilities)
        abilitiesToShow.insert(abilitiesToShow.end(), newLevels.begin(), newLevels.end());
    else abilitiesToShow.clear();
    if (!abilitiesToShow.empty() && !showing.IsRunning()) Run(showing, ShowNewAbilities());
}

std::vector<const AbilityEntity*> ApplyAbility::ApplyLearntAbilities() {
    // An ability with two new levels occurs twice: it is levelled up twice, and its icon appears twice.
    std::vector<const AbilityEntity*> newLevels;
    if (hero->IsDead()) return newLevels;
    for (auto [abilityIndex, learntLevel] : hero->LearntAbilities.Ability) {
        const AbilityEntity* ability = BattleRules::GetCurrent().Abilities->Find(abilityIndex);
        if (!ability) continue;                    // for example if an older version of the game has saved the run
        const bool isInactive = learntLevel == 0;  // because it was merged into the ultimate of another ability
        if (isInactive) RemoveAbility(*ability);
        else newLevels.insert(newLevels.end(), size_t(CountNewLevels(*ability)), ability);
    }
    for (const AbilityEntity* ability : newLevels) AddOrLevelUpAbility(*ability);
    return newLevels;
}

int ApplyAbility::CountNewLevels(const AbilityEntity& ability) const {
    const AbstractAbility* activeAbility = FindAbility(ability.Type);
    const int activeLevel = activeAbility ? activeAbility->Attributes.Level : 0;
    return std::max(0, hero->LearntAbilities.GetLevelWithBonus(ability.Index) - activeLevel);
}

AbstractAbility* ApplyAbility::FindAbility(AbilityType type) const {
    auto found = abilities.find(type);
    return found == abilities.end() ? nullptr : found->second;
}

void ApplyAbility::AddOrLevelUpAbility(const AbilityEntity& ability) {
    // Equipment sets become active together with the first ability. Later calls have no effect.
    if (auto* equipmentSets = GetComponent<SetEquipmentApplyAbility>()) equipmentSets->Apply();
    if (AbstractAbility* activeAbility = FindAbility(ability.Type)) activeAbility->UpLevel();
    else AddAbility(ability);
}

void ApplyAbility::AddAbility(const AbilityEntity& ability) {
    // The content check guarantees that this template exists.
    const Template& prefab = *Template::Find("Prefabs/Apply/" + GetEnumName(ability.Type));
    auto* newAbility = prefab.Instantiate(Owner()).FindComponentInChildren<AbstractAbility>();
    abilities[ability.Type] = newAbility;
    newAbility->Init(*this, ability);
}

// Destroys the ability's object, which also stops its listeners and routines.
void ApplyAbility::RemoveAbility(const AbilityEntity& ability) {
    AbstractAbility* removed = FindAbility(ability.Type);
    if (!removed) return;
    removed->Owner().SetActive(false);
    removed->Owner().Destroy();
    abilities.erase(ability.Type);
}

// Shows the new abilities one after the other. Waits while the battle is paused.
Routine ApplyAbility::ShowNewAbilities() {
    constexpr double interval = .5;  // seconds between two abilities
    while (!abilitiesToShow.empty()) {
        co_await Until([] { return !BattleRules::IsPaused(); });
        const AbilityEntity* ability = abilitiesToShow.front();
        abilitiesToShow.pop_front();
        ShowIcon(*ability);
        ShowSelectionEffect(*ability);
        co_await Seconds(interval);
    }
}

void ApplyAbility::ShowIcon(const AbilityEntity& ability) {
    if (!IconTemplate()) return;
    auto* icon = Pool::Spawn<UIAbilityEffect>(*IconTemplate(), *IconParent());
    icon->Set(ability);
    latestIcon = Pool::KeepSpawned(icon->Owner());
}

void ApplyAbility::ShowSelectionEffect(const AbilityEntity& ability) {
    const AbstractAbility* activeAbility = FindAbility(ability.Type);
    const Template* effect = activeAbility ? activeAbility->GetSelectionEffect() : nullptr;
    if (effect) Pool::Spawn(*effect, *EffectParent());
}
