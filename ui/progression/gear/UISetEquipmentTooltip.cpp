/*
 * Shows buttons for the active sets and a tooltip with the bonuses of one of them. A tap goes from
 * the button to the panel above it, which opens the tooltip, switches it to another set or closes
 * it. `openSet` links these steps: Open() fills it, Close() empties it, and Redraw() uses it to
 * update the tooltip.
 */
#include "ui/progression/gear/UISetEquipmentTooltip.h"

#include "engine/base/Format.h"
#include "engine/screen/FillRows.h"
#include "save/Search.h"
#include "save/player/Strength.h"

namespace {
// Returns the sets whose bonuses are active because the hero wears enough pieces.
std::vector<SetEquipmentType> GetActiveSets() {
    constexpr int minPieceCount = 2;
    std::vector<SetEquipmentType> activeSets;
    for (SetEquipmentType set : GetEnumValues<SetEquipmentType>())
        if (SetEquipmentUtils::GetAmountTypeAbility(set) >= minPieceCount) activeSets.push_back(set);
    return activeSets;
}
}  // namespace

void UISetTooltipButton::ShowSet(SetEquipmentType newSet, int wornPieceCount) {
    constexpr int totalPieceCount = 6;
    set = newSet;
    iconImg->SetPicture("SetType/" + GetEnumName(set));
    amountTxt->SetText(Format("{0}/{1}", wornPieceCount, totalPieceCount));
}

// The button must be a descendant of the panel, because it finds the panel through its parents.
void UISetTooltipButton::OnClick() { Owner().FindComponentInParents<UISetEquipmentTooltip>()->ToggleSetBonuses(set); }

void UISetEquipmentTooltip::Redraw() {
    const std::vector<SetEquipmentType> activeSets = GetActiveSets();
    FillRows(*buttons, *tooltipSetButtonPrefab, activeSets, [](UISetTooltipButton& button, SetEquipmentType set) {
        button.ShowSet(set, SetEquipmentUtils::GetAmountTypeAbility(set));
    });
    if (!openSet) return;
    // If the hero goes from 2 worn pieces of the open set to 1, its button disappears, so the
    // tooltip has to close too.
    if (Contains(activeSets, *openSet)) tooltipsDisplay->SetInformationSet(*openSet);
    else Close();
}

void UISetEquipmentTooltip::ToggleSetBonuses(SetEquipmentType set) {
    // An empty `openSet` equals no set, so the first tap opens the tooltip.
    const bool isAlreadyOpen = openSet == set;
    if (isAlreadyOpen) Close();
    else Open(set);
}

void UISetEquipmentTooltip::Open(SetEquipmentType set) {
    openSet = set;
    tooltipsDisplay->SetInformationSet(set);
    tooltipsDisplay->Owner().SetActive(false);  // restarts the opening animation
    tooltipsDisplay->Owner().SetActive(true);
    closing->SetActive(true);
}

void UISetEquipmentTooltip::Close() {
    openSet.reset();
    tooltipsDisplay->Owner().SetActive(false);
    closing->SetActive(false);
}

COMPONENT(UISetTooltipButton);
COMPONENT(UISetEquipmentTooltip);
