// The blacksmith, who fuses pieces of equipment. The player selects the main piece first. The main piece decides how
// many materials are needed, and which pieces can be materials. FusingEquipment.cpp contains the fusion.
//
// "Elvolve" is a misspelled "Evolve". The name is part of the screen files.
#include "ui/progression/gear/UIElvolve.h"

#include "panels/dialogs/ShowToast.h"
#include "save/Search.h"

using UIElvolveLine = InventoryRow<UIElvolveItem>;
COMPONENT(UIElvolveLine);
COMPONENT(UIElvolve, UIBackableView);

void UIElvolve::Show() {
    selectedIds.clear();
    UIBackableView::Show();
    Refresh();
}

void UIElvolve::Hide() {
    UIBackableView::Hide();
    On::UpdateViewEquipment.Post();
    On::CheckDotBlacksmith.Post();
}

const EquipmentSave* UIElvolve::FindMainEquipment() const {
    return selectedIds.empty() ? nullptr : Save::Equipment.FindEquipment(selectedIds.front());
}

// Whether all slots are filled.
bool UIElvolve::CanFuse() const {
    const EquipmentSave* mainEquipment = FindMainEquipment();
    if (!mainEquipment) return false;
    const int selectedMaterialCount = int(selectedIds.size()) - 1;
    return selectedMaterialCount == Fusion::GetRequiredMaterialCount(*mainEquipment);
}

bool UIElvolve::CanSelectEquipment(int equipmentId) const {
    const EquipmentSave* mainEquipment = FindMainEquipment();
    if (!mainEquipment || Contains(selectedIds, equipmentId)) return true;
    const bool isMaterialForMainEquipment = Save::Equipment.FindEquipment(equipmentId)->IsReadyEvolve(*mainEquipment);
    return isMaterialForMainEquipment;
}

bool UIElvolve::CanStartFusionWith(int equipmentId) const {
    return selectedIds.empty() && candidates.CanFuse(*Save::Equipment.FindEquipment(equipmentId));
}

void UIElvolve::ToggleEquipmentSelection(int equipmentId) {
    if (!CanSelectEquipment(equipmentId)) return;
    if (Contains(selectedIds, equipmentId)) DeselectEquipment(equipmentId);
    else SelectEquipment(equipmentId);
}

void UIElvolve::SelectEquipment(int equipmentId) {
    const bool hasMaxRarity = Save::Equipment.FindEquipment(equipmentId)->Rarity == RarityEquipment::Legendary;
    const bool areAllSlotsFilled = CanFuse();
    if (hasMaxRarity) {
        ShowToast("Item max rarity");
    } else if (areAllSlotsFilled) {
        ShowToast("Fusion_Full_Item_Pick");
    } else {
        selectedIds.push_back(equipmentId);
        Refresh();
    }
}

void UIElvolve::DeselectEquipment(int equipmentId) {
    const bool isMainEquipment = equipmentId == selectedIds.front();
    if (isMainEquipment) selectedIds.clear();  // the materials were selected for this piece
    else std::erase(selectedIds, equipmentId);
    Refresh();
}

void UIElvolve::Refresh() {
    const EquipmentSave* mainEquipment = FindMainEquipment();
    for (int slotIndex = 0; slotIndex < int(slots.size()); slotIndex++) RefreshFusionSlot(slotIndex, mainEquipment);
    result->Owner().SetActive(mainEquipment);
    if (mainEquipment) ShowResult(*mainEquipment);
    RefreshButtons();
    candidates = Fusion::FusionCandidates();
    inventory->Redraw();
}

void UIElvolve::RefreshFusionSlot(int slotIndex, const EquipmentSave* mainEquipment) {
    UIElvolvePick& slot = *slots[slotIndex];
    const bool isNeeded = !mainEquipment || slotIndex <= Fusion::GetRequiredMaterialCount(*mainEquipment);
    const bool isFilled = slotIndex < int(selectedIds.size());
    slot.Owner().SetActive(isNeeded);
    if (isFilled) slot.Set(*Save::Equipment.FindEquipment(selectedIds[slotIndex]));
    else if (mainEquipment) slot.ShowRequiredMaterial(*mainEquipment);
    else slot.ClearSlot();
}

void UIElvolve::ShowResult(const EquipmentSave& mainEquipment) {
    EquipmentSave fusedEquipment = mainEquipment;
    fusedEquipment.Rarity = RarityEquipment(int(mainEquipment.Rarity) + 1);
    result->Set(fusedEquipment);
}

void UIElvolve::RefreshButtons() {
    const bool canFuseSelected = CanFuse();
    btnFusionOn->SetActive(canFuseSelected);
    btnFusionOff->SetActive(!canFuseSelected);
    const bool canFuseAll = IsNothingSelected() && !Fusion::FindFusionGroups().empty();
    btnAutoFusionOn->SetActive(canFuseAll);
    btnAutoFusionOff->SetActive(IsNothingSelected() && !canFuseAll);
}
