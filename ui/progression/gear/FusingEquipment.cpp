// The two buttons of the blacksmith. One fuses the selected pieces, and the other fuses everything that can be fused.
// Both ask for confirmation if the player would lose levels.
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Rewards.h"
#include "save/MissionManager.h"
#include "ui/progression/gear/UIElvolve.h"
#include "ui/progression/gear/UISuccessElvolve.h"

namespace {
// Whether a fusion would destroy materials with levels. The first piece of the group keeps its levels.
bool WouldLoseLevels(const Fusion::FusionGroup& fusionGroup) {
    return std::ranges::any_of(std::views::drop(fusionGroup, 1),
                               [](int materialId) { return Save::Equipment.FindEquipment(materialId)->Level > 0; });
}

LootData CreateReward(const EquipmentSave& equipment) {
    EquipmentDataSuper reward;
    reward.Id = equipment.Index;  // the kind of gear
    reward.IdInSave = equipment.Id;
    reward.Rarity = equipment.Rarity;
    reward.Level = equipment.Level;
    reward.IsSuper = equipment.Super;
    return LootData(reward);
}

void ShowAsRewards(const std::vector<EquipmentSave>& newEquipment) {
    std::vector<LootData> rewards;
    for (const EquipmentSave& equipment : newEquipment) rewards.push_back(CreateReward(equipment));
    Rewards::Show(rewards);
}
}  // namespace

// Calls `fuse`. Asks for confirmation first if a fusion would destroy materials with levels.
void BlacksmithPanel::AskBeforeLosingLevels(const std::vector<Fusion::FusionGroup>& fusionGroups,
                                            const std::function<void()>& fuse) {
    const bool wouldLoseLevels = std::ranges::any_of(fusionGroups, WouldLoseLevels);
    if (wouldLoseLevels) GetPanel<UIConfirm>().Ask(RedYesButton, "Warning", "Fusion_Loses_Levels", fuse);
    else fuse();
}

void BlacksmithPanel::FuseSelection() {
    if (IsSelectionComplete()) AskBeforeLosingLevels({selectedIds}, [this] { FuseSelectionNow(); });
}

void BlacksmithPanel::FuseSelectionNow() {
    if (!IsSelectionComplete()) return;  // the selection has changed while the confirmation was open
    std::vector<EquipmentSave> usedEquipment;
    for (int equipmentId : selectedIds) usedEquipment.push_back(*Save::Equipment.FindEquipment(equipmentId));
    const EquipmentSave fusedEquipment = Fusion::FuseEquipment(selectedIds);
    ClearSelectionAfterFusion();
    GetPanel<UISuccessElvolve>().Show(usedEquipment, fusedEquipment);
}

void BlacksmithPanel::FuseAll() {
    if (IsNothingSelected()) AskBeforeLosingLevels(Fusion::FindFusionGroups(), [this] { FuseAllNow(); });
}

void BlacksmithPanel::FuseAllNow() {
    if (!IsNothingSelected()) return;  // a piece was selected while the confirmation was open
    const std::vector<EquipmentSave> newEquipment = Fusion::FuseAllEquipment();
    if (newEquipment.empty()) {
        ShowToast("No_Auto_Fusion");
        return;
    }
    // The new pieces are shown as rewards, so they also count as found gear. The result of a single fusion does not.
    MissionManager::CountEquipmentForAchievement(newEquipment.size());
    ClearSelectionAfterFusion();
    inventory->ScrollToTop();
    ShowAsRewards(newEquipment);
}

void BlacksmithPanel::ClearSelectionAfterFusion() {
    selectedIds.clear();
    Refresh();
    On::EvolveSuccess.Post();
}

// Called when the player taps the gray button.
void BlacksmithPanel::ExplainThatFusionIsImpossible() { ShowToast("Fusion_Not_Available"); }
