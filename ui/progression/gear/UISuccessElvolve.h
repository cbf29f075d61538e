#pragma once
#include "panels/UIView.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// What a fusion has made: the pieces whirl together, and the new one stands in their place.
class UISuccessElvolve : public UIBackableView {
public:
    Object *fused = nullptr, *made = nullptr;  // before, and after
    std::vector<UIEquipmentItem*> pieces;
    UIEquipmentItem* equipmentItem = nullptr;
    Text *txtNameEquipment = nullptr, *txtRarityPre = nullptr, *txtRarityNew = nullptr;
    Text *txtMaxLevelPre = nullptr, *txtMaxLevelNew = nullptr;
    FIELDS_AFTER(UIBackableView, fused, made, pieces, equipmentItem, txtNameEquipment, txtRarityPre, txtRarityNew,
                 txtMaxLevelPre, txtMaxLevelNew)

    using UIBackableView::Show;
    // Sets the new piece beside the rarity of the first one that went into it.
    void Show(const std::vector<EquipmentSave>& materials, const EquipmentSave& result);

private:
    Routine PlayMerge(int pieceCount);

    RoutineHandle merging;
};
