#include "ui/progression/gear/UISetEquipment.h"

#include "content/battle/Ability.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "save/player/Strength.h"
#include "ui/battle/choice/AbilityLook.h"

void UISetEquipment::SetSetEquipmentType(SetEquipmentType type) { setImg->SetPicture("SetType/" + NameOf(type)); }

void UISetInfoDisplay::SetInfor(const SetEquipmentEntity& step, bool isReached) {
    iconNumberImg->SetPicture("SetType/icon_number_" + std::to_string(step.Number));
    contentTxt->SetText(TextMeshUtility::ChangeColor(
        SetEquipmentUtils::GetDescriptionSetEquipment(step.Type, step.Number), isReached ? "#14701F" : "#655478"));
    auto* ability = step.Stat.Type == Stat::Ability ? Base::Ability.Find(int(step.Stat.Value)) : nullptr;
    otherEndImg->Owner().SetActive(ability);
    if (ability) otherEndImg->SetPicture(AbilityLook::GetIcon(*ability));
}

void UISetInforEquipment::SetInformationSet(SetEquipmentType set) {
    setEquipmentImg->SetPicture("SetType/" + NameOf(set));
    titleSet->SetText(Tr("SetEquipment/" + NameOf(set)));
    int pieces = SetEquipmentUtils::GetAmountTypeAbility(set);
    FillRows(
        *uISetInfoDisplays, *prbStep, Base::SetEquipment[set],
        [pieces](UISetInfoDisplay& row, const SetEquipmentEntity& step) { row.SetInfor(step, pieces >= step.Number); });
}

COMPONENT(UISetEquipment)
COMPONENT(UISetInfoDisplay)
COMPONENT(UISetInforEquipment)
