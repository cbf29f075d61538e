#include "ui/progression/gear/UISetEquipment.h"

#include "content/battle/Ability.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "save/player/Strength.h"
#include "ui/battle/choice/AbilityDisplay.h"

void UISetEquipment::SetSetEquipmentType(SetEquipmentType setType) {
    setImg->SetPicture("SetType/" + GetEnumName(setType));
}

void UISetInfoDisplay::SetInfor(const SetEquipmentEntity& bonus, bool isReached) {
    iconNumberImg->SetPicture("SetType/icon_number_" + std::to_string(bonus.Number));
    contentTxt->SetText(TextMeshUtility::ChangeColor(
        SetEquipmentUtils::GetDescriptionSetEquipment(bonus.Type, bonus.Number), isReached ? "#14701F" : "#655478"));
    auto* ability = bonus.Stat.Type == Stat::Ability ? Base::Ability.Find(int(bonus.Stat.Value)) : nullptr;
    otherEndImg->Owner().SetActive(ability);
    if (ability) otherEndImg->SetPicture(AbilityDisplay::GetIconName(*ability));
}

void UISetInforEquipment::SetInformationSet(SetEquipmentType set) {
    setEquipmentImg->SetPicture("SetType/" + GetEnumName(set));
    titleSet->SetText(Tr("SetEquipment/" + GetEnumName(set)));
    int pieces = SetEquipmentUtils::GetAmountTypeAbility(set);
    FillRows(
        *uISetInfoDisplays, *prbStep, Base::SetEquipment[set],
        [pieces](UISetInfoDisplay& row, const SetEquipmentEntity& step) { row.SetInfor(step, pieces >= step.Number); });
}

COMPONENT(UISetEquipment)
COMPONENT(UISetInfoDisplay)
COMPONENT(UISetInforEquipment)
