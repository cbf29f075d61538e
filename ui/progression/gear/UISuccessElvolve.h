#pragma once
#include "panels/UIView.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// Shows the result of a fusion. The materials spin towards the center, where the new piece replaces them.
class UISuccessElvolve : public UIBackableView {
public:
    Object *fused = nullptr, *made = nullptr;  // the fused pieces, and the piece that replaces them
    std::vector<UIEquipmentItem*> pieces;
    UIEquipmentItem* equipmentItem = nullptr;
    Text *txtNameEquipment = nullptr, *txtRarityPre = nullptr, *txtRarityNew = nullptr;
    Text *txtMaxLevelPre = nullptr, *txtMaxLevelNew = nullptr;
    FIELDS_AFTER(UIBackableView, fused, made, pieces, equipmentItem, txtNameEquipment, txtRarityPre, txtRarityNew,
                 txtMaxLevelPre, txtMaxLevelNew)

    using UIBackableView::Show;
    // Shows the new piece, and compares its rarity with that of the first used piece.
    void Show(const std::vector<EquipmentSave>& usedEquipment, const EquipmentSave& newEquipment);

private:
    void ShowUsedEquipment(const std::vector<EquipmentSave>& usedEquipment);
    void ShowRarityChange(RarityEquipment previousRarity, RarityEquipment newRarity);
    Routine PlayFusionAnimation(int pieceCount);
    // Moves the fused pieces towards the center. `progress` is between 0 and 1.
    void PlacePiecesOnSpiral(int pieceCount, float progress);

    RoutineHandle merging;
};
