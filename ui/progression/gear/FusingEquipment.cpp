// The two buttons of the blacksmith. One fuses the selected pieces, and the other fuses everything that can be fused.
// Both ask for confirmation if the player would lose levels. The panel's class is called UIElvolve, a misspelled
// "evolve".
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
    if (!CanFuse()) return;  // the selection has changed while the confirmation was open
    std::vector<EquipmentSave> usedEquipment;
    for (int equipmentId : selectedIds) usedEquipment.push_back(*Save::Equipment.FindEquipment(equipmentId));
    const EquipmentSave fusedEquipment = Fusion::FuseEquipment(selectedIds);
    ClearSelectionAfterFusion();
    GetPanel<UISuccessElvolve>().Show(usedEquipment, fusedEquipment);
}

// Called when the player taps the gray button, which means that nothing can be fused.
void UIElvolve::FuseOffOnClicked() { ShowToast("Fusion_Not_Available"); }

void UIElvolve::OnClickAutoFuse() {
    if (IsNothingSelected()) AskBeforeLosingLevels(Fusion::FindFusionGroups(), [this] { FuseAllEquipment(); });
}

// Shows the new pieces as rewards. So they also count as found equipment in missions, unlike the result of a single
// fusion.
void UIElvolve::FuseAllEquipment() {
    if (!IsNothingSelected()) return;  // a piece was selected while the confirmation was open
    const std::vector<EquipmentSave> newEquipment = Fusion::FuseAllEquipment();
    if (newEquipment.empty()) {
        ShowToast("No_Auto_Fusion");
        return;
    }
    MissionManager::CountEquipmentForAchievement(newEquipment.size());
    Save::MarkRecordsChanged();
    ClearSelectionAfterFusion();
    inventory->ScrollToTop();
    ShowAsRewards(newEquipment);
}

void UIElvolve::ClearSelectionAfterFusion() {
    selectedIds.clear();
    Refresh();
    On::EvolveSuccess.Post();
}
