#include "battle/sets/SetEquipmentApplyAbility.h"

#include "battle/fight/BattleRules.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "engine/base/Log.h"
#include "save/player/Strength.h"

COMPONENT(SetEquipmentApplyAbility);

void SetEquipmentApplyAbility::Apply() {
    if (applied || !BattleRules::GetCurrent().UsesEquipmentSets) return;
    applied = true;
    for (SetEquipmentType set : GetEnumValues<SetEquipmentType>()) AddBonusesOfSet(set);
}

void SetEquipmentApplyAbility::AddBonusesOfSet(SetEquipmentType set) {
    const int wornPieceCount = SetEquipmentUtils::GetAmountTypeAbility(set);
    for (int requiredPieceCount : {2, 4, 6})
        if (wornPieceCount >= requiredPieceCount) AddBonus(set, requiredPieceCount);
}

void SetEquipmentApplyAbility::AddBonus(SetEquipmentType set, int requiredPieceCount) {
    const std::string bonusName = GetEnumName(set) + "_" + std::to_string(requiredPieceCount);  // for example "Thor_4"
    const Template* prefab = Template::Find("Prefabs/Apply/" + bonusName);
    auto* bonus =
        prefab ? prefab->Instantiate(Owner()).FindComponentInChildren<AbstractSetEquipmentAbility>() : nullptr;
    if (bonus) bonus->Init(*GetComponent<ApplyAbility>());
    else LogError("Not found ability: " + bonusName);
}
