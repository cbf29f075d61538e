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

void SetEquipmentApplyAbility::AddBonusesOfSet(SetEquipmentType equipmentSet) {
    const int wornPieceCount = SetEquipmentUtils::GetAmountTypeAbility(equipmentSet);
    for (int requiredPieceCount : {2, 4, 6})
        if (wornPieceCount >= requiredPieceCount) AddSetBonus(equipmentSet, requiredPieceCount);
}

void SetEquipmentApplyAbility::AddSetBonus(SetEquipmentType equipmentSet, int requiredPieceCount) {
    const std::string bonusName =
        GetEnumName(equipmentSet) + "_" + std::to_string(requiredPieceCount);  // for example "Thor_4"
    const Template* prefab = Template::Find("Prefabs/Apply/" + bonusName);
    auto* bonus =
        prefab ? prefab->Instantiate(Owner()).FindComponentInChildren<AbstractSetEquipmentAbility>() : nullptr;
    if (bonus) bonus->Init(*GetComponent<ApplyAbility>());
    else LogError("Not found ability: " + bonusName);
}
