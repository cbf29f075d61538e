#pragma once
#include "panels/UIView.h"
#include "save/player/Fusion.h"
#include "ui/progression/gear/UIInventory.h"

// A slot of the blacksmith. It contains a piece of equipment or shows which piece is needed.
class UIElvolvePick : public Component {
public:
    UIEquipmentItem* item = nullptr;
    Object* plus = nullptr;  // visible while the slot is empty
    FIELDS(item, plus)
    ACTIONS(OnClick)

    void Set(const EquipmentSave& shownEquipment);
    // Shows a transparent example of the materials that `mainEquipment` needs.
    void ShowRequiredMaterial(const EquipmentSave& mainEquipment);
    void ClearSlot();
    // Removes the piece from the slot.
    void OnClick();

private:
    void ShowEquipment(const EquipmentSave& equipment);
    // Shows the icon of an equipment slot, which means that any piece for this slot can be used.
    void ShowSlotIcon(EquipmentType type);

    static constexpr int NoEquipment = -1;
    int id = NoEquipment;
};

// A piece in the blacksmith's list. Marks show whether the piece is selected, cannot be used, or can be fused.
class UIElvolveItem : public Component {
public:
    UIEquipmentItem* item = nullptr;
    Object *ban = nullptr, *pick = nullptr, *dot = nullptr;
    FIELDS(item, ban, pick, dot)
    ACTIONS(OnClick)

    void Set(int shownEquipmentId);
    void OnClick();

private:
    int id = -1;
};

// The blacksmith. Fuses a piece of equipment and one or two materials into a piece of the next rarity.
class UIElvolve : public UIBackableView {
public:
    UIInventory* inventory = nullptr;
    std::vector<UIElvolvePick*> slots;  // slot of the main piece, followed by the slots of its materials
    UIEquipmentItem* result = nullptr;
    Object *btnFusionOn = nullptr, *btnFusionOff = nullptr;
    Object *btnAutoFusionOn = nullptr, *btnAutoFusionOff = nullptr;
    FIELDS_AFTER(UIBackableView, inventory, slots, result, btnFusionOn, btnFusionOff, btnAutoFusionOn, btnAutoFusionOff)
    ACTIONS(OnClickFusion, FuseOffOnClicked, OnClickAutoFuse)

    void Show() override;
    void Hide() override;
    // Puts a piece into a slot, or removes it from its slot.
    void ToggleEquipmentSelection(int equipmentId);
    // Returns the IDs of the pieces in the slots. The main piece comes first.
    const std::vector<int>& GetSelectedEquipmentIds() const { return selectedIds; }
    // Whether the piece is in a slot or can be combined with the pieces in the slots.
    bool CanSelectEquipment(int equipmentId) const;
    // Whether the slots are empty and the player owns materials for this piece.
    bool CanBeMainPiece(int equipmentId) const;

    // Fuses the pieces in the slots. Asks for confirmation if levels would be lost.
    void FuseSelection();
    void OnClickFusion() { FuseSelection(); }
    // Fuses all suitable pieces. Asks for confirmation if levels would be lost.
    void FuseAll();
    void OnClickAutoFuse() { FuseAll(); }
    void ExplainThatFusionIsImpossible();
    void FuseOffOnClicked() { ExplainThatFusionIsImpossible(); }

protected:
    void OnWake() override { Listen(On::Blacksmith, &UIElvolve::Show); }

private:
    const EquipmentSave* FindMainEquipment() const;
    bool IsNothingSelected() const { return !FindMainEquipment(); }
    // Whether the player has selected all pieces that the fusion needs.
    bool IsSelectionComplete() const;
    void SelectEquipment(int equipmentId);
    // Removes a piece from its slot. If it is the main piece, clears all slots.
    void DeselectEquipment(int equipmentId);
    void AskBeforeLosingLevels(const std::vector<Fusion::FusionGroup>& fusionGroups, const std::function<void()>& fuse);
    void FuseSelectionNow();
    void FuseAllNow();
    void ClearSelectionAfterFusion();
    void Refresh();
    void RefreshFusionSlot(int slotIndex, const EquipmentSave* mainEquipment);
    void ShowResult(const EquipmentSave& mainEquipment);
    void RefreshButtons();

    std::vector<int> selectedIds;         // the main piece comes first
    Fusion::FusionCandidates candidates;  // pieces that could be fused when the list was last updated
};

// A clear name for the class. Screen files need the other one.
using BlacksmithPanel = UIElvolve;
