#include "battle/sets/SetEquipmentApplyAbility.h"

#include "battle/fight/BattleRules.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "engine/base/Log.h"
#include "save/player/Strength.h"

COMPONENT(SetEquipmentApplyAbility)

void SetEquipmentApplyAbility::Apply() {
    if (!BattleRules::S().SetsCount || std::exchange(applied, true)) return;
    for (SetEquipmentType set : GetEnumValues<SetEquipmentType>())
        for (int pieces : {2, 4, 6})
            if (pieces <= SetEquipmentUtils::GetAmountTypeAbility(set)) Add(NameOf(set) + "_" + std::to_string(pieces));
}

void SetEquipmentApplyAbility::Add(const std::string& name) {
    auto* bonus = Template::Find("Prefabs/Apply/" + name);
    auto* ability = bonus ? bonus->Instantiate(Owner()).FindInChildren<AbstractSetEquipmentAbility>() : nullptr;
    if (!ability) return LogError("Not found ability: " + name);
    ability->Init(*Get<ApplyAbility>());
}
