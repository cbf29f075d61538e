#include "ui/battle/choice/UIAbility.h"

#include "content/battle/Ability.h"
#include "content/progression/Equipment.h"
#include "content/progression/SetBonus.h"
#include "ui/battle/choice/AbilityDisplay.h"

COMPONENT(UIAbility)

// Shows the ability of a piece of equipment. For weapons, describes the ability itself. For other equipment, describes
// how the piece improves the ability.
void UIAbility::Set(const StatData& stat, const EquipmentEntity& equipment) {
    const AbilityEntity& ability = Base::Ability[int(stat.Value)];
    objContent->SetActive(true);
    objLock->SetActive(false);
    imgIcon->SetPicture(AbilityDisplay::GetIconName(ability));
    txtName->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
    bool isWeapon = equipment.Type == EquipmentType::MainWeapon;
    auto* bonus = Base::EquipmentAbilityBonusTable.Find(ability.Index);
    txtDesc->Owner().SetActive(isWeapon || bonus);
    if (isWeapon) txtDesc->SetTerm("Ability_Description/" + std::to_string(ability.Index));
    else if (bonus) txtDesc->SetTerm("Ability_Level_Up/" + GetEnumName(bonus->Bonus.Type), {Value(bonus->Bonus.Value)});
}

void UIAbility::Lock() {
    objContent->SetActive(false);
    objLock->SetActive(true);
}
