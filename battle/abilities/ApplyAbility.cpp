#include "battle/abilities/ApplyAbility.h"

#include "battle/abilities/UIAbilityEffect.h"
#include "battle/fight/BattleRules.h"
#include "battle/sets/SetEquipmentApplyAbility.h"
#include "engine/base/Log.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "save/Search.h"

COMPONENT(ApplyAbility)

void ApplyAbility::ApplySkill(int weaponId) {
    LearnAbilityIfNew(Constant::HeroAbilityMin + hero->Skin, 1 + int(hero->GetStarBonus(StarType::LevelMainSkill)));
    if (weaponId >= 0) LearnAbilityIfNew(Constant::WeaponAbilityMin + weaponId, 1);
}

void ApplyAbility::LearnAbilityIfNew(int abilityIndex, int level) {
    bool isKnownHere = BattleRules::GetCurrent().Abilities->Find(abilityIndex);
    if (isKnownHere && hero->Picks.Ability[abilityIndex] == 0) hero->Picks.SetAbility(abilityIndex, level);
}

// Activates newly picked abilities. Shows them above the hero if the rules of the battle allow it.
void ApplyAbility::Update() {
    for (const AbilityEntity* learnt : ActivateNewAbilities()) abilitiesToShow.push_back(learnt);
    if (!BattleRules::GetCurrent().ShowsLearntAbilities) abilitiesToShow.clear();
    if (!abilitiesToShow.empty() && !showing.IsRunning()) Run(showing, ShowNewAbilities());
}

std::vector<const AbilityEntity*> ApplyAbility::ActivateNewAbilities() {
    std::vector<const AbilityEntity*> learnt;
    if (hero->IsDead()) return learnt;
    for (auto [index, pickedLevel] : hero->Picks.Ability) {
        const AbilityEntity* ability = BattleRules::GetCurrent().Abilities->Find(index);
        if (!ability) {
            LogError("[ApplyAbility] This battle has no ability " + std::to_string(index));
            continue;
        }
        if (pickedLevel == 0) RemoveAbility(*ability);  // consumed by an ultimate
        const AbstractAbility* existing = FindAbility(ability->Type);
        int missingLevels = hero->Picks.GetLevelWithBonus(index) - (existing ? existing->Attributes.Level : 0);
        for (int i = 0; i < missingLevels; i++) {
            AddOrLevelUpAbility(*ability);
            learnt.push_back(ability);
        }
    }
    return learnt;
}

AbstractAbility* ApplyAbility::FindAbility(AbilityType type) const {
    auto found = abilities.find(type);
    return found == abilities.end() ? nullptr : found->second;
}

void ApplyAbility::AddOrLevelUpAbility(const AbilityEntity& ability) {
    if (auto* sets = GetComponent<SetEquipmentApplyAbility>()) sets->Apply();
    if (auto* existing = FindAbility(ability.Type)) return existing->UpLevel();
    auto* prefab = Template::Find("Prefabs/Apply/" + GetEnumName(ability.Type));
    if (!prefab) return LogError("no template for ability " + GetEnumName(ability.Type));
    auto* learnt = prefab->Instantiate(Owner()).FindComponentInChildren<AbstractAbility>();
    abilities[ability.Type] = learnt;
    learnt->Init(*this, ability);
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
        const AbilityEntity* next = abilitiesToShow.front();
        abilitiesToShow.pop_front();
        if (effAbility) {
            auto* effect = Pool::Spawn<UIAbilityEffect>(*effAbility, *posEffAbility);
            effect->Set(*next);
            shownEffect = Pool::KeepSpawned(effect->Owner());
        }
        AbstractAbility* learnt = FindAbility(next->Type);
        if (learnt && learnt->GetSelectionEffect()) Pool::Spawn(*learnt->GetSelectionEffect(), *posEffText);
        co_await Seconds(interval);
    }
}
