/*
 * Shows the icon of a set of equipment and the list of its bonuses. SetInformationSet() sets the
 * icon and the title, then ShowBonuses() counts the worn pieces once and fills a row for each
 * bonus through SetInfor(). Picture paths and the title's text key contain the enum name of the
 * set, so a renamed enum value needs renamed pictures and texts.
 */
#include "ui/progression/gear/UISetEquipment.h"

#include "content/battle/Ability.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "save/player/Strength.h"
#include "ui/battle/choice/AbilityDisplay.h"

void UISetEquipment::SetSetEquipmentType(SetEquipmentType equipmentSet) {
    setImg->SetPicture("SetType/" + GetEnumName(equipmentSet));
}

namespace {
// Returns the ability that a bonus improves, or nullptr if the bonus improves another stat.
const AbilityEntity* FindImprovedAbility(const SetEquipmentEntity& bonus) {
    // For an ability bonus, `Stat.Value` holds the ID of the ability instead of an amount.
    const bool improvesAbility = bonus.Stat.Type == Stat::Ability;
    return improvesAbility ? Base::Ability.Find(int(bonus.Stat.Value)) : nullptr;
}
}  // namespace

void UISetInfoDisplay::SetInfor(const SetEquipmentEntity& setBonus, bool isBonusActive) {
    constexpr const char *green = "#14701F", *grey = "#655478";
    const std::string description = SetEquipmentUtils::GetDescriptionSetEquipment(setBonus.Type, setBonus.Number);
    iconNumberImg->SetPicture("SetType/icon_number_" + std::to_string(setBonus.Number));
    contentTxt->SetText(TextMeshUtility::ChangeColor(description, isBonusActive ? green : grey));
    const AbilityEntity* improvedAbility = FindImprovedAbility(setBonus);
    // Set in both cases, so that a row which is filled again does not keep the icon of an earlier
    // bonus.
    otherEndImg->Owner().SetActive(improvedAbility);
    if (improvedAbility) otherEndImg->SetPicture(AbilityDisplay::GetIconName(*improvedAbility));
}

void UISetInforEquipment::SetInformationSet(SetEquipmentType equipmentSet) {
    setEquipmentImg->SetPicture("SetType/" + GetEnumName(equipmentSet));
    titleSet->SetText(Tr("SetEquipment/" + GetEnumName(equipmentSet)));
    ShowBonuses(equipmentSet);
}

void UISetInforEquipment::ShowBonuses(SetEquipmentType equipmentSet) {
    const int wornPieceCount = SetEquipmentUtils::CountWornPieces(equipmentSet);
    auto showBonus = [wornPieceCount](UISetInfoDisplay& row, const SetEquipmentEntity& bonus) {
        // Lower bonuses stay active: with 4 worn pieces, bonuses that need 2 or 4 are green, and
        // one that needs 6 is grey.
        const bool isActive = wornPieceCount >= bonus.Number;
        row.SetInfor(bonus, isActive);
    };
    FillRows(*uISetInfoDisplays, *prbStep, Base::SetEquipment[equipmentSet], showBonus);
}

COMPONENT(UISetEquipment);
COMPONENT(UISetInfoDisplay);
COMPONENT(UISetInforEquipment);
