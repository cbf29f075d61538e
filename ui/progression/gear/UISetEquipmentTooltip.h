#pragma once
#include "panels/RecordView.h"
#include "ui/progression/gear/UISetEquipment.h"

class UISetEquipmentTooltip;

// A button for a set of equipment, with the number of its pieces that the hero wears. A tap shows the bonuses.
class UISetTooltipButton : public Component {
public:
    Image* iconImg = nullptr;
    Text* amountTxt = nullptr;
    FIELDS(iconImg, amountTxt)
    ACTIONS(OnClick)

    void ShowSet(SetEquipmentType set, int wornPieceCount);
    void OnClick();

private:
    SetEquipmentType set = SetEquipmentType::Iron;
};

// Shows a button for each set of which the hero wears at least two pieces.
class UISetEquipmentTooltip : public RecordView<> {
public:
    Object* buttons = nullptr;
    const Template* tooltipSetButtonPrefab = nullptr;
    UISetInforEquipment* tooltipsDisplay = nullptr;
    Object* closing = nullptr;  // invisible area around the tooltip that closes it
    FIELDS(buttons, tooltipSetButtonPrefab, tooltipsDisplay, closing)
    ACTIONS(Close)

    // Shows the bonuses of a set, or closes the tooltip if it already shows this set.
    void ToggleSetBonuses(SetEquipmentType set);
    void Close();

protected:
    void Redraw() override;
    void OnDisable() override { Close(); }

private:
    void Open(SetEquipmentType set);

    std::optional<SetEquipmentType> openSet;  // set whose bonuses are visible
};
