#include "battle/fight/BattleRules.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "engine/base/Log.h"
#include "framework/Events.h"
#include "save/player/Strength.h"

namespace {
// Gives a hero what the player's sets of gear promise, once he begins to learn in this battle.
class SetEquipmentApplyAbility : public Component {
    void OnWake() override { Listen(On::ApplyAbility, &SetEquipmentApplyAbility::OnApplyAbility); }

    void OnApplyAbility(const ApplyAbilityData& data) {
        if (data.Target != Get<Hero>() || applied || !BattleRules::S().SetsCount) return;
        applied = true;
        for (SetEquipmentType set : AllOf<SetEquipmentType>())
            for (int pieces : {2, 4, 6})
                if (pieces <= SetEquipmentUtils::GetAmountTypeAbility(set))
                    Add(NameOf(set) + "_" + std::to_string(pieces));
    }

    void Add(const std::string& name) {
        auto* bonus = Template::Find("Prefabs/Apply/" + name);
        if (!bonus) return LogError("Not found ability: " + name);
        bonus->Make(Owner()).GetBelow<AbstractSetEquipmentAbility>()->Init(*Get<ApplyAbility>());
    }

    bool applied = false;
};
COMPONENT(SetEquipmentApplyAbility)
}  // namespace
