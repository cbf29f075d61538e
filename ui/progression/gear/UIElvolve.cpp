// The blacksmith, who fuses pieces of gear. The player first selects the main piece. This piece decides how many
// materials are needed, and which pieces can be materials. FusingEquipment.cpp contains the fusion.
//
// Screen files call this panel `UIElvolve`, a misspelled "evolve".
#include "ui/progression/gear/UIElvolve.h"

#include "panels/dialogs/ShowToast.h"
#include "save/Search.h"

using UIElvolveLine = InventoryRow<UIElvolveItem>;
COMPONENT(UIElvolveLine);
COMPONENT(UIElvolve, UIBackableView);

namespace {
const EquipmentSave& GetPiece(int equipmentId) { return Save::Equipment.Pieces().at(equipmentId); }

// The 1 stands for the main piece itself. With two materials the result is 3, so the slots with
// index 0 to 2 are needed.
int GetNeededPieceCount(const EquipmentSave& mainEquipment) {
    return 1 + Fusion::GetRequiredMaterialCount(mainEquipment);
}
}  // namespace

void BlacksmithPanel::Show() {
    selectedIds.clear();
    UIBackableView::Show();
    Refresh();
}

void BlacksmithPanel::Hide() {
    UIBackableView::Hide();
    On::UpdateViewEquipment.Post();
    On::CheckDotBlacksmith.Post();
}

// The first selected piece is the main piece.
const EquipmentSave* BlacksmithPanel::FindMainEquipment() const {
    // Null means that no main piece is chosen. IsNothingSelected() and the refresh functions rely
    // on this.
    return selectedIds.empty() ? nullptr : Save::Equipment.FindEquipment(selectedIds.front());
}

bool BlacksmithPanel::IsSelectionComplete() const {
    const EquipmentSave* mainEquipment = FindMainEquipment();
    // A main piece that needs one material is complete at exactly two IDs. SelectEquipment() adds
    // nothing beyond this count.
    return mainEquipment && int(selectedIds.size()) == GetNeededPieceCount(*mainEquipment);
}

bool BlacksmithPanel::CanSelectEquipment(int equipmentId) const {
    const EquipmentSave* mainEquipment = FindMainEquipment();
    if (!mainEquipment) return true;  // the player still has to choose the main piece
    const bool isSelected = Contains(selectedIds, equipmentId);
    // Selected pieces are accepted without the material check, so that the list does not mark them
    // as banned. The number of free slots is not checked here.
    return isSelected || GetPiece(equipmentId).IsMaterialFor(*mainEquipment);
}

bool BlacksmithPanel::CanBeMainPiece(int equipmentId) const {
    // Reads the candidates stored by the last Refresh() instead of searching the whole inventory
    // again for each piece in the list.
    return selectedIds.empty() && candidates.CanFuse(GetPiece(equipmentId));
}

void BlacksmithPanel::ToggleEquipmentSelection(int equipmentId) {
    // This test must come first. CanSelectEquipment() is also true for selected pieces, so the
    // same ID would otherwise be added twice. A piece that is neither selected nor selectable is
    // ignored.
    if (Contains(selectedIds, equipmentId)) DeselectEquipment(equipmentId);
    else if (CanSelectEquipment(equipmentId)) SelectEquipment(equipmentId);
}

void BlacksmithPanel::SelectEquipment(int equipmentId) {
    // While nothing is selected, CanSelectEquipment() accepts every piece, so a legendary one can
    // get this far. Rejecting it here keeps it from becoming the main piece, as there is no higher
    // rarity to fuse it into.
    const bool hasMaxRarity = GetPiece(equipmentId).Rarity == RarityEquipment::Legendary;
    if (hasMaxRarity) {
        ShowToast("Item max rarity");
    } else if (IsSelectionComplete()) {
        // Reached if the piece would be a valid material but all needed slots are filled.
        ShowToast("Fusion_Full_Item_Pick");
    } else {
        selectedIds.push_back(equipmentId);
        Refresh();
    }
}

void BlacksmithPanel::DeselectEquipment(int equipmentId) {
    // The list cannot be empty here, because ToggleEquipmentSelection() calls this only for a
    // selected ID. Removing a material closes the gap: {7, 12, 15} without 12 becomes {7, 15}, and
    // piece 15 moves from slot 2 to slot 1.
    const bool isMainEquipment = equipmentId == selectedIds.front();
    if (isMainEquipment) selectedIds.clear();  // the materials were selected for this piece
    else std::erase(selectedIds, equipmentId);
    Refresh();
}

void BlacksmithPanel::Refresh() {
    const EquipmentSave* mainEquipment = FindMainEquipment();
    for (int slotIndex = 0; slotIndex < int(slots.size()); slotIndex++) RefreshFusionSlot(slotIndex, mainEquipment);
    result->Owner().SetActive(mainEquipment);
    if (mainEquipment) ShowResult(*mainEquipment);
    RefreshButtons();
    // Must be updated before the list is redrawn, since its items read the candidates through
    // CanBeMainPiece().
    candidates = Fusion::FusionCandidates();  // the list marks these pieces
    inventory->Redraw();
}

void BlacksmithPanel::RefreshFusionSlot(int slotIndex, const EquipmentSave* mainEquipment) {
    UIElvolvePick& slot = *slots[slotIndex];
    // Without a main piece all slots are visible and empty. If the main piece needs one material,
    // two pieces are needed, and the slot with index 2 is hidden.
    const bool isNeeded = !mainEquipment || slotIndex < GetNeededPieceCount(*mainEquipment);
    const bool isFilled = slotIndex < int(selectedIds.size());
    slot.Owner().SetActive(isNeeded);
    if (isFilled) slot.Set(GetPiece(selectedIds[slotIndex]));
    else if (mainEquipment) slot.ShowRequiredMaterial(*mainEquipment);
    else slot.ClearSlot();
}

void BlacksmithPanel::ShowResult(const EquipmentSave& mainEquipment) {
    // Changes a copy, so the preview leaves the saved piece untouched. The level stays that of the
    // main piece.
    EquipmentSave fusedEquipment = mainEquipment;
    fusedEquipment.Rarity = Fusion::GetNextRarity(mainEquipment.Rarity);
    result->Set(fusedEquipment);
}

void BlacksmithPanel::RefreshButtons() {
    btnFusionOn->SetActive(IsSelectionComplete());
    btnFusionOff->SetActive(!IsSelectionComplete());
    // Searches for groups only while nothing is selected. As soon as a piece is selected, both
    // buttons for fusing everything are hidden.
    const bool canFuseAll = IsNothingSelected() && !Fusion::FindFusionGroups().empty();
    btnAutoFusionOn->SetActive(canFuseAll);
    btnAutoFusionOff->SetActive(IsNothingSelected() && !canFuseAll);
}
