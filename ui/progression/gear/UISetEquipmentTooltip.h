#pragma once
#include "panels/RecordView.h"
#include "ui/progression/gear/UISetEquipment.h"

class UISetEquipmentTooltip;

// One of the hero's sets and how many of its pieces he wears. A tap tells what they give.
class UISetTooltipButton : public Component {
public:
    Image* iconImg = nullptr;
    Text* amountTxt = nullptr;
    FIELDS(iconImg, amountTxt)
    ACTIONS(OnClick)

    void Set(SetEquipmentType set, int pieceCount);
    void OnClick();

private:
    SetEquipmentType set = SetEquipmentType::Iron;
};

// A button for each set of which the hero wears two pieces or more.
class UISetEquipmentTooltip : public RecordView<> {
public:
    Object* buttons = nullptr;
    const Template* tooltipSetButtonPrefab = nullptr;
    UISetInforEquipment* tooltipsDisplay = nullptr;
    Object* closing = nullptr;  // what a tap beside the tooltip hits
    FIELDS(buttons, tooltipSetButtonPrefab, tooltipsDisplay, closing)
    ACTIONS(Close)

    // Opens the tooltip, or closes it if it shows that set already.
    void Toggle(SetEquipmentType set);
    void Close();

protected:
    void Redraw() override;
    void OnDisable() override { Close(); }

private:
    std::optional<SetEquipmentType> shown;
};
