#pragma once
#include "panels/UIView.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// What a fusion has made.
class UISuccessElvolve : public UIBackableView {
public:
    UIEquipmentItem* equipmentItem = nullptr;
    Text *txtNameEquipment = nullptr, *txtRarityPre = nullptr, *txtRarityNew = nullptr;
    Text *txtMaxLevelPre = nullptr, *txtMaxLevelNew = nullptr;
    FIELDS_AFTER(UIBackableView, equipmentItem, txtNameEquipment, txtRarityPre, txtRarityNew, txtMaxLevelPre,
                 txtMaxLevelNew)

    using UIBackableView::Show;
    // Sets the new piece beside the rarity that it has risen from.
    void Show(RarityEquipment before, const EquipmentSave& made);
};
