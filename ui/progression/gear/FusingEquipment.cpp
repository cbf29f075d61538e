// The buttons of the blacksmith. One fuses the selected pieces, and the other fuses everything that can be fused.
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Rewards.h"
#include "save/MissionManager.h"
#include "ui/progression/gear/UIElvolve.h"
#include "ui/progression/gear/UISuccessElvolve.h"

namespace {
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
    const EquipmentSave fusedEquipment = Fusion::FuseEquipment(selectedIds);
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
