// The blacksmith, who fuses pieces of equipment. "Elvolve" is a misspelled "Evolve"; the name is part of the screen
// files.
#include "ui/progression/gear/UIElvolve.h"

#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Rewards.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "ui/progression/gear/UISuccessElvolve.h"

namespace {
RarityEquipment GetNextRarity(RarityEquipment rarity) { return RarityEquipment(int(rarity) + 1); }

// Whether a fusion would destroy materials with levels. The first piece of the group keeps its levels.
bool WouldLoseLevels(const std::vector<int>& fusionGroup) {
    return std::ranges::any_of(std::views::drop(fusionGroup, 1),
                               [](int materialId) { return Save::Equipment.FindEquipment(materialId)->Level > 0; });
}

LootData CreateReward(const EquipmentSave& equipment) {
    EquipmentDataSuper reward;
    reward.Id = equipment.Index;
    reward.Rarity = equipment.Rarity;
    reward.Level = equipment.Level;
    reward.IdInSave = equipment.Id;
    reward.IsSuper = equipment.Super;
    return reward;
}

void ShowAsRewards(const std::vector<EquipmentSave>& newEquipment) {
    std::vector<LootData> rewards;
    for (const EquipmentSave& equipment : newEquipment) rewards.push_back(CreateReward(equipment));
    Rewards::Show(rewards);
}
}  // namespace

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

bool UIElvolve::CanFuse() const {
    const EquipmentSave* mainEquipment = FindMainEquipment();
    if (!mainEquipment) return false;
    const int selectedMaterialCount = int(selectedIds.size()) - 1;
    return selectedMaterialCount == Fusion::GetRequiredMaterialCount(*mainEquipment);
}

bool UIElvolve::CanSelectEquipment(int equipmentId) const {
    const EquipmentSave* mainEquipment = FindMainEquipment();
    const bool isSelected = Contains(selectedIds, equipmentId);
    return !mainEquipment || isSelected || Save::Equipment.FindEquipment(equipmentId)->IsReadyEvolve(*mainEquipment);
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
    fusedEquipment.Rarity = GetNextRarity(mainEquipment.Rarity);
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

// Calls `onConfirmed`. Asks for confirmation first if a fusion would destroy materials with levels.
void UIElvolve::AskBeforeLosingLevels(const std::vector<std::vector<int>>& equipmentIdGroups,
                                      const std::function<void()>& onConfirmed) {
    if (std::ranges::any_of(equipmentIdGroups, WouldLoseLevels))
        GetPanel<UIConfirm>().Ask(RedYesButton, "Warning", "Fusion_Loses_Levels", onConfirmed);
    else onConfirmed();
}

void UIElvolve::OnClickFusion() {
    if (CanFuse()) AskBeforeLosingLevels({selectedIds}, [this] { FuseSelectedEquipment(); });
}

void UIElvolve::FuseSelectedEquipment() {
    if (!CanFuse()) return;
    std::vector<EquipmentSave> usedEquipment;
    for (int equipmentId : selectedIds) usedEquipment.push_back(*Save::Equipment.FindEquipment(equipmentId));
    const EquipmentSave& fusedEquipment = Fusion::FuseEquipment(selectedIds);
    selectedIds.clear();
    Refresh();
    On::EvolveSuccess.Post();
    GetPanel<UISuccessElvolve>().Show(usedEquipment, fusedEquipment);
}

void UIElvolve::FuseOffOnClicked() { ShowToast("Fusion_Not_Available"); }

void UIElvolve::OnClickAutoFuse() {
    if (IsNothingSelected()) AskBeforeLosingLevels(Fusion::FindFusionGroups(), [this] { FuseAllEquipment(); });
}

void UIElvolve::FuseAllEquipment() {
    if (!IsNothingSelected()) return;  // a piece was selected while the confirmation was open
    const std::vector<EquipmentSave> newEquipment = Fusion::FuseAllEquipment();
    if (newEquipment.empty()) ShowToast("No_Auto_Fusion");
    else FinishAutoFusion(newEquipment);
}

void UIElvolve::FinishAutoFusion(const std::vector<EquipmentSave>& newEquipment) {
    MissionManager::ReportEquipmentFound(newEquipment.size());
    Save::MarkRecordsChanged();
    selectedIds.clear();
    Refresh();
    inventory->ScrollToTop();
    On::EvolveSuccess.Post();
    ShowAsRewards(newEquipment);
}

using UIElvolveLine = InventoryRow<UIElvolveItem>;
COMPONENT(UIElvolveLine);
COMPONENT(UIElvolve, UIBackableView);
