// Gives a hero the abilities that the hero has learnt. `LearntAbilities` stores only numbers. This component creates
// an object for each of them, and shows new ones above the hero.
#include "battle/abilities/ApplyAbility.h"

#include "battle/abilities/UIAbilityEffect.h"
#include "battle/fight/BattleRules.h"
#include "battle/sets/SetEquipmentApplyAbility.h"
#include "engine/base/Log.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "save/Search.h"

COMPONENT(ApplyAbility);

void ApplyAbility::ApplySkill(int weaponId) {
    const bool usesStars = BattleRules::GetCurrent().UsesStarLevels;
    const int levelsFromStars = usesStars ? int(hero->GetStarBonus(StarType::LevelMainSkill)) : 0;
    const int heroAbilityLevel = 1 + levelsFromStars;
    LearnAbilityIfNew(Constant::HeroAbilityMin + hero->Skin, heroAbilityLevel);
    bool hasMainWeapon = weaponId >= 0;
    if (hasMainWeapon) LearnAbilityIfNew(Constant::WeaponAbilityMin + weaponId, 1);
}

void ApplyAbility::LearnAbilityIfNew(int abilityIndex, int level) {
    bool isInThisBattle = BattleRules::GetCurrent().Abilities->Find(abilityIndex);
    bool isNew = isInThisBattle && hero->LearntAbilities.Ability[abilityIndex] == 0;
    if (isNew) hero->LearntAbilities.SetAbility(abilityIndex, level);
}

// Activates newly learnt abilities. Shows them above the hero if the rules of the battle allow it.
void ApplyAbility::Update() {
    std::vector<const AbilityEntity*> newAbilities = ActivateNewAbilities();
    if (BattleRules::GetCurrent().ShowsLearntAbilities)
        abilitiesToShow.insert(abilitiesToShow.end(), newAbilities.begin(), newAbilities.end());
    else abilitiesToShow.clear();
    if (!abilitiesToShow.empty() && !showing.IsRunning()) Run(showing, ShowNewAbilities());
}

std::vector<const AbilityEntity*> ApplyAbility::ActivateNewAbilities() {
    std::vector<const AbilityEntity*> activatedLevels;
    if (hero->IsDead()) return activatedLevels;
    for (auto [abilityIndex, learntLevel] : hero->LearntAbilities.Ability) {
        const AbilityEntity* ability = BattleRules::GetCurrent().Abilities->Find(abilityIndex);
        const bool wasMergedIntoUltimate = learntLevel == 0;
        if (!ability) LogError("[ApplyAbility] This battle has no ability " + std::to_string(abilityIndex));
        else if (wasMergedIntoUltimate) RemoveAbility(*ability);
        else ActivateNewAbilityLevels(*ability, activatedLevels);
    }
    return activatedLevels;
}

void ApplyAbility::ActivateNewAbilityLevels(const AbilityEntity& ability,
                                            std::vector<const AbilityEntity*>& leveledUpAbilities) {
    const AbstractAbility* activeAbility = FindAbility(ability.Type);
    const int activeLevel = activeAbility ? activeAbility->Attributes.Level : 0;
    const int learntLevel = hero->LearntAbilities.GetLevelWithBonus(ability.Index);
    for (int level = activeLevel; level < learntLevel; level++) {
        AddOrLevelUpAbility(ability);
        leveledUpAbilities.push_back(&ability);
    }
}

AbstractAbility* ApplyAbility::FindAbility(AbilityType type) const {
    auto found = abilities.find(type);
    return found == abilities.end() ? nullptr : found->second;
}

void ApplyAbility::AddOrLevelUpAbility(const AbilityEntity& ability) {
    if (auto* equipmentSets = GetComponent<SetEquipmentApplyAbility>()) equipmentSets->Apply();
    if (AbstractAbility* activeAbility = FindAbility(ability.Type)) activeAbility->UpLevel();
    else AddAbility(ability);
}

void ApplyAbility::AddAbility(const AbilityEntity& ability) {
    const Template* prefab = Template::Find("Prefabs/Apply/" + GetEnumName(ability.Type));
    if (!prefab) {
        LogError("no template for ability " + GetEnumName(ability.Type));
        return;
    }
    auto* newAbility = prefab->Instantiate(Owner()).FindComponentInChildren<AbstractAbility>();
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
    if (!effAbility) return;
    auto* icon = Pool::Spawn<UIAbilityEffect>(*effAbility, *posEffAbility);
    icon->Set(ability);
    latestIcon = Pool::KeepSpawned(icon->Owner());
}

void ApplyAbility::ShowSelectionEffect(const AbilityEntity& ability) {
    const AbstractAbility* activeAbility = FindAbility(ability.Type);
    const Template* effect = activeAbility ? activeAbility->GetSelectionEffect() : nullptr;
    if (effect) Pool::Spawn(*effect, *posEffText);
}
