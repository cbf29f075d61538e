#include "ui/battle/choice/UIAbility.h"

#include "content/battle/Ability.h"
#include "content/progression/Equipment.h"
#include "content/progression/SetBonus.h"
#include "ui/battle/choice/AbilityDisplay.h"

COMPONENT(UIAbility);

void UIAbility::Set(const StatData& shownAbilityStat, const EquipmentEntity& equipment) {
    const int abilityId = int(shownAbilityStat.Value);
    const AbilityEntity& ability = Base::Ability[abilityId];
    const bool grantsAbility = equipment.Type == EquipmentType::MainWeapon;  // other equipment improves an ability
    objContent->SetActive(true);
    objLock->SetActive(false);
    imgIcon->SetPicture(AbilityDisplay::GetIconName(ability));
    txtName->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
    if (grantsAbility) DescribeAbility(ability);
    else DescribeImprovement(ability);
}

void UIAbility::DescribeAbility(const AbilityEntity& ability) {
    txtDesc->Owner().SetActive(true);
    txtDesc->SetTerm("Ability_Description/" + std::to_string(ability.Index));
}

void UIAbility::DescribeImprovement(const AbilityEntity& ability) {
    auto* improvement = Base::EquipmentAbilityBonusTable.Find(ability.Index);
    txtDesc->Owner().SetActive(improvement);
    if (!improvement) return;
    const AbilityUpData& bonus = improvement->Bonus;
    txtDesc->SetTerm("Ability_Level_Up/" + GetEnumName(bonus.Type), {Value(bonus.Value)});
}

void UIAbility::Lock() {
    objContent->SetActive(false);
    objLock->SetActive(true);
}
