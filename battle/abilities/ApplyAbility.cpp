#include "battle/abilities/ApplyAbility.h"

#include "battle/abilities/UIAbilityEffect.h"
#include "battle/fight/BattleRules.h"
#include "battle/sets/SetEquipmentApplyAbility.h"
#include "engine/base/Log.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "save/Search.h"

COMPONENT(ApplyAbility)

void ApplyAbility::ApplySkill(int weapon) {
    Pick(Constant::HeroAbilityMin + hero->Skin, 1 + int(hero->StarBonus(StarType::LevelMainSkill)));
    if (weapon >= 0) Pick(Constant::WeaponAbilityMin + weapon, 1);
}

void ApplyAbility::Pick(int index, int level) {
    bool isKnownHere = BattleRules::S().Abilities->Find(index);
    if (isKnownHere && hero->Picks.Ability[index] == 0) hero->Picks.SetAbility(index, level);
}

// What is new rises from him, unless he picks so much at once that nobody could read it.
void ApplyAbility::Update() {
    for (const AbilityEntity* learnt : Follow()) news.push_back(learnt);
    if (!BattleRules::S().ShowsLearnt) news.clear();
    if (!news.empty() && !showing.IsRunning()) Run(showing, Show());
}

std::vector<const AbilityEntity*> ApplyAbility::Follow() {
    std::vector<const AbilityEntity*> learnt;
    if (hero->IsDead()) return learnt;
    for (auto [index, picked] : hero->Picks.Ability) {
        const AbilityEntity* ability = BattleRules::S().Abilities->Find(index);
        if (!ability) {
            LogError("[ApplyAbility] This battle has no ability " + std::to_string(index));
            continue;
        }
        if (picked == 0) Forget(*ability);  // given up for an ultimate
        const AbstractAbility* known = Find(ability->Type);
        int missing = hero->Picks.GetEffectiveLevel(index) - (known ? known->Attributes.Level : 0);
        for (; missing > 0; missing--) {
            Learn(*ability);
            learnt.push_back(ability);
        }
    }
    return learnt;
}

AbstractAbility* ApplyAbility::Find(AbilityType type) const {
    auto found = abilities.find(type);
    return found == abilities.end() ? nullptr : found->second;
}

void ApplyAbility::Learn(const AbilityEntity& ability) {
    if (auto* sets = Get<SetEquipmentApplyAbility>()) sets->Apply();
    if (auto* known = Find(ability.Type)) return known->UpLevel();
    auto* looks = Template::Find("Prefabs/Apply/" + NameOf(ability.Type));
    if (!looks) return LogError("no template for ability " + NameOf(ability.Type));
    auto* learnt = looks->Instantiate(Owner()).FindInChildren<AbstractAbility>();
    abilities[ability.Type] = learnt;
    learnt->Init(*this, ability);
}

// The object goes with all that it listens to and runs.
void ApplyAbility::Forget(const AbilityEntity& ability) {
    AbstractAbility* gone = Find(ability.Type);
    if (!gone) return;
    gone->Owner().SetActive(false);
    gone->Owner().Destroy();
    abilities.erase(ability.Type);
}

// One after the other, once no cards hide him any more and he fights.
Routine ApplyAbility::Show() {
    for (; !news.empty(); co_await Seconds(.5)) {
        co_await Until([] { return !BattleRules::StandsStill(); });
        const AbilityEntity* next = news.front();
        news.pop_front();
        if (effAbility) {
            auto* shown = Pool::Spawn<UIAbilityEffect>(*effAbility, *posEffAbility);
            shown->Set(*next);
            sign = Pool::ReleaseWithHold(shown->Owner());
        }
        AbstractAbility* learnt = Find(next->Type);
        if (learnt && learnt->PickText()) Pool::Spawn(*learnt->PickText(), *posEffText);
    }
}
