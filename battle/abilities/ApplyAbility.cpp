#include "battle/abilities/ApplyAbility.h"

#include "battle/abilities/UIAbilityEffect.h"
#include "battle/fight/BattleRules.h"
#include "engine/base/Log.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"

COMPONENT(ApplyAbility)

void ApplyAbility::OnWake() {
    Listen(On::ApplyAbility, &ApplyAbility::OnApply);
    Listen(On::MergeAbility, &ApplyAbility::OnMerge);
}

AbstractAbility* ApplyAbility::Find(AbilityType type) const {
    auto found = abilities.find(type);
    return found == abilities.end() ? nullptr : found->second;
}

void ApplyAbility::OnApply(const ApplyAbilityData& data) {
    if (data.Target != Get<Hero>()) return;
    auto* ability = BattleRules::S().Abilities->Find(data.Index);
    if (!ability) return LogError("there is no ability " + std::to_string(data.Index));
    if (data.Active) return Learn(*ability);
    waiting.push_back(ability);
    if (!applying.IsRunning()) Run(applying, Applying(), {}, Segment::Slow);
}

Routine ApplyAbility::Applying() {
    for (; !waiting.empty(); co_await Seconds(.5)) {
        const AbilityEntity* next = waiting.front();
        waiting.pop_front();
        Learn(*next);
        if (effAbility) {
            auto* shown = Pool::Spawn<UIAbilityEffect>(*effAbility, *posEffAbility);
            shown->Set(*next);
            sign = Pool::Lend(shown->Owner());
        }
        AbstractAbility* learnt = Find(next->Type);
        if (learnt && learnt->PickText()) Pool::Spawn(*learnt->PickText(), *posEffText);
    }
}

void ApplyAbility::Learn(const AbilityEntity& ability) {
    if (auto* known = Find(ability.Type)) return known->UpLevel();
    auto* looks = Template::Find("Prefabs/Apply/" + NameOf(ability.Type));
    if (!looks) return LogError("no template for ability " + NameOf(ability.Type));
    auto* learnt = looks->Make(Owner()).GetBelow<AbstractAbility>();
    abilities[ability.Type] = learnt;
    learnt->Init(*this, ability);
}

// Only the player merges abilities. The object goes with all that it listens to and runs.
void ApplyAbility::OnMerge(const AbilityEntity& merged) {
    auto* gone = Get<Hero>()->IsPlayer ? Find(merged.Type) : nullptr;
    if (!gone) return;
    gone->Owner().SetActive(false);
    gone->Owner().Destroy();
    abilities.erase(merged.Type);
}
