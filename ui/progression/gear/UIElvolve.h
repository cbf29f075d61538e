#pragma once
#include "panels/UIView.h"
#include "save/player/Fusion.h"
#include "ui/progression/gear/UIInventory.h"

// A place on the smith's board: a piece, or a hint at what belongs there.
class UIElvolvePick : public Component {
public:
    UIEquipmentItem* item = nullptr;
    Object* plus = nullptr;  // seen while the place is free
    FIELDS(item, plus)
    ACTIONS(OnClick)

    void Set(const EquipmentSave& equipment);
    // Shows faintly what can rise with that piece.
    void ShowHint(const EquipmentSave& source);
    void Clear();
    // Takes it off the board.
    void OnClick();

private:
    int id = -1;
};

// A piece in the smith's list: on the board, of use there, or neither.
class UIElvolveItem : public Component {
public:
    UIEquipmentItem* item = nullptr;
    Object *ban = nullptr, *pick = nullptr, *dot = nullptr;
    FIELDS(item, ban, pick, dot)
    ACTIONS(OnClick)

    void Set(int equipmentId);
    void OnClick();

private:
    int id = -1;
};

// The smith: one piece and one or two others become one of the next rarity.
class UIElvolve : public UIBackableView {
public:
    UIInventory* inventory = nullptr;
    std::vector<UIElvolvePick*> slots;  // for the piece that rises, then for its materials
    UIEquipmentItem* result = nullptr;
    Object *btnFusionOn = nullptr, *btnFusionOff = nullptr;
    Object *btnAutoFusionOn = nullptr, *btnAutoFusionOff = nullptr;
    FIELDS_AFTER(UIBackableView, inventory, slots, result, btnFusionOn, btnFusionOff, btnAutoFusionOn, btnAutoFusionOff)
    ACTIONS(OnClickFusion, FuseOffOnClicked, OnClickAutoFuse)

    void Show() override;
    void Hide() override;
    // Puts a piece on the board, or takes it off.
    void ToggleOnBoard(int equipmentId);
    // The pieces on the board, the one that rises first.
    const std::vector<int>& GetPicked() const { return picked; }
    // It would do something on the board as that is now.
    bool IsUseful(int equipmentId) const;
    // The board is empty, and there are materials for it.
    bool CanStartWith(int equipmentId) const;

    // Both ask first if levels would be lost.
    void OnClickFusion();
    void OnClickAutoFuse();
    // Says that there is nothing to fuse yet.
    void FuseOffOnClicked();

protected:
    void OnWake() override { Listen(On::Blacksmith, &UIElvolve::Show); }

private:
    const EquipmentSave* FindMainPiece() const;
    bool CanFuse() const;
    void Confirm(const std::vector<std::vector<int>>& groups, const std::function<void()>& onConfirmed);
    void Fuse();
    void FuseAll();
    void Refresh();

    std::vector<int> picked;
    Fusion::FusionCandidates partners;  // as the list shows them
};
