#include "battle/sets/SetEquipmentApplyAbility.h"

#include "battle/fight/BattleRules.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "engine/base/Log.h"
#include "save/player/Strength.h"

COMPONENT(SetEquipmentApplyAbility)

void SetEquipmentApplyAbility::Apply() {
    if (!BattleRules::GetCurrent().UsesEquipmentSets || std::exchange(applied, true)) return;
    for (SetEquipmentType set : GetEnumValues<SetEquipmentType>())
        for (int pieces : {2, 4, 6})
            if (pieces <= SetEquipmentUtils::GetAmountTypeAbility(set))
                AddSetBonus(GetEnumName(set) + "_" + std::to_string(pieces));
}

void SetEquipmentApplyAbility::AddSetBonus(const std::string& setName) {
    auto* bonus = Template::Find("Prefabs/Apply/" + setName);
    auto* ability =
        bonus ? bonus->Instantiate(Owner()).FindComponentInChildren<AbstractSetEquipmentAbility>() : nullptr;
    if (!ability) return LogError("Not found ability: " + setName);
    ability->Init(*GetComponent<ApplyAbility>());
}
