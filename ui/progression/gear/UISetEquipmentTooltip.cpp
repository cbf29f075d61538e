#include "ui/progression/gear/UISetEquipmentTooltip.h"

#include "engine/base/Format.h"
#include "engine/screen/FillRows.h"
#include "save/Search.h"
#include "save/player/Strength.h"

void UISetTooltipButton::ShowSet(SetEquipmentType newSet, int pieceCount) {
    constexpr int piecesOfSet = 6;
    set = newSet;
    iconImg->SetPicture("SetType/" + GetEnumName(set));
    amountTxt->SetText(Format("{0}/{1}", pieceCount, piecesOfSet));
}

void UISetTooltipButton::OnClick() { Owner().FindComponentInParents<UISetEquipmentTooltip>()->ToggleSetBonuses(set); }

void UISetEquipmentTooltip::Redraw() {
    constexpr int minPieces = 2;  // number of pieces that activate a set
    std::vector<SetEquipmentType> activeSets = GetEnumValues<SetEquipmentType>();
    std::erase_if(activeSets, [](auto set) { return SetEquipmentUtils::GetAmountTypeAbility(set) < minPieces; });
    FillRows(*buttons, *tooltipSetButtonPrefab, activeSets, [](UISetTooltipButton& button, SetEquipmentType set) {
        button.ShowSet(set, SetEquipmentUtils::GetAmountTypeAbility(set));
    });
    if (!shown) return;
    if (Contains(activeSets, *shown)) tooltipsDisplay->SetInformationSet(*shown);
    else Close();
}

void UISetEquipmentTooltip::ToggleSetBonuses(SetEquipmentType set) {
    if (shown == set) return Close();
    shown = set;
    tooltipsDisplay->SetInformationSet(set);
    tooltipsDisplay->Owner().SetActive(false);  // restarts the opening animation
    tooltipsDisplay->Owner().SetActive(true);
    closing->SetActive(true);
}

void UISetEquipmentTooltip::Close() {
    shown.reset();
    tooltipsDisplay->Owner().SetActive(false);
    closing->SetActive(false);
}

COMPONENT(UISetTooltipButton)
COMPONENT(UISetEquipmentTooltip)
