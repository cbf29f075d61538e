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
}  // namespace

void UIElvolvePick::Set(const EquipmentSave& equipment) {
    id = equipment.Id;
    plus->SetActive(false);
    item->Owner().SetActive(true);
    item->GetComponent<Box>()->Alpha = 1;
    item->Set(equipment);
    item->txtLevel->Owner().SetActive(true);
    item->uiSetEquipment->Owner().SetActive(true);
}

void UIElvolvePick::ShowRequiredMaterial(const EquipmentSave& mainEquipment) {
    EquipmentSave material = mainEquipment;
    material.Rarity = mainEquipment.GetRequiredMaterialRarity();
    material.Super = false;
    Set(material);
    id = -1;
    item->GetComponent<Box>()->Alpha = .5f;
    item->txtLevel->Owner().SetActive(false);
    if (mainEquipment.NeedsIdenticalMaterials()) return;
    item->imgIcon->SetPicture("Slot/" + GetEnumName(mainEquipment.Type()));  // any piece of this type can be used
    item->uiSetEquipment->Owner().SetActive(false);
}

void UIElvolvePick::ClearSlot() {
    id = -1;
    plus->SetActive(true);
    item->Owner().SetActive(false);
}

void UIElvolvePick::OnClick() {
    if (id != -1) Owner().FindComponentInParents<UIElvolve>()->ToggleEquipmentSelection(id);
}

void UIElvolveItem::Set(int piece) {
    auto& blacksmith = *Owner().FindComponentInParents<UIElvolve>();
    id = piece;
    item->Set(Save::Equipment.Dictionary.at(id));
    pick->SetActive(Contains(blacksmith.GetSelectedEquipmentIds(), id));
    ban->SetActive(!blacksmith.CanSelectEquipment(id));
    dot->SetActive(blacksmith.CanStartFusionWith(id));
}

void UIElvolveItem::OnClick() { Owner().FindComponentInParents<UIElvolve>()->ToggleEquipmentSelection(id); }

void UIElvolve::Show() {
    picked.clear();
    UIBackableView::Show();
    Refresh();
}

void UIElvolve::Hide() {
    UIBackableView::Hide();
    On::UpdateViewEquipment.Post();
    On::CheckDotBlacksmith.Post();
}

const EquipmentSave* UIElvolve::FindMainEquipment() const {
    return picked.empty() ? nullptr : Save::Equipment.FindEquipment(picked.front());
}

bool UIElvolve::CanFuse() const {
    return FindMainEquipment() && int(picked.size()) == 1 + Fusion::GetRequiredMaterialCount(*FindMainEquipment());
}

bool UIElvolve::CanSelectEquipment(int equipmentId) const {
    return !FindMainEquipment() || Contains(picked, equipmentId) ||
           Save::Equipment.FindEquipment(equipmentId)->IsReadyEvolve(*FindMainEquipment());
}

bool UIElvolve::CanStartFusionWith(int equipmentId) const {
    return picked.empty() && candidates.CanFuse(*Save::Equipment.FindEquipment(equipmentId));
}

void UIElvolve::ToggleEquipmentSelection(int equipmentId) {
    if (!CanSelectEquipment(equipmentId)) return;
    bool isMainPiece = !picked.empty() && equipmentId == picked.front();
    if (isMainPiece) {
        picked.clear();
    } else if (Contains(picked, equipmentId)) {
        std::erase(picked, equipmentId);
    } else {
        bool isMaxRarity = Save::Equipment.FindEquipment(equipmentId)->Rarity == RarityEquipment::Legendary;
        if (isMaxRarity) return ShowToast("Item max rarity");
        if (CanFuse()) return ShowToast("Fusion_Full_Item_Pick");
        picked.push_back(equipmentId);
    }
    Refresh();
}

void UIElvolve::Refresh() {
    auto* source = FindMainEquipment();
    for (size_t i = 0; i < slots.size(); i++) {
        bool isNeeded = !source || int(i) <= Fusion::GetRequiredMaterialCount(*source);
        slots[i]->Owner().SetActive(isNeeded);
        if (i < picked.size()) slots[i]->Set(*Save::Equipment.FindEquipment(picked[i]));
        else if (source) slots[i]->ShowRequiredMaterial(*source);
        else slots[i]->ClearSlot();
    }
    result->Owner().SetActive(source);
    if (source) {
        EquipmentSave upgraded = *source;
        upgraded.Rarity = GetNextRarity(source->Rarity);
        result->Set(upgraded);
    }
    candidates = {};
    bool canFuseAll = !source && !Fusion::FindFusableEquipment().empty();
    btnFusionOn->SetActive(CanFuse());
    btnFusionOff->SetActive(!CanFuse());
    btnAutoFusionOn->SetActive(canFuseAll);
    btnAutoFusionOff->SetActive(!source && !canFuseAll);
    inventory->Redraw();
}

// Calls `onConfirmed`. Asks for confirmation first if a fusion would destroy materials with levels. The first piece of
// each group keeps its levels.
void UIElvolve::ConfirmLevelLoss(const std::vector<std::vector<int>>& fusionGroups,
                                 const std::function<void()>& onConfirmed) {
    auto hasLevels = [](int id) { return Save::Equipment.FindEquipment(id)->Level > 0; };
    auto losesLevels = [&](auto& group) { return std::any_of(group.begin() + 1, group.end(), hasLevels); };
    if (std::ranges::none_of(fusionGroups, losesLevels)) return onConfirmed();
    GetPanel<UIConfirm>().OnShow(ConfirmType::YesNo, "Warning", "Fusion_Loses_Levels", true, onConfirmed, {});
}

void UIElvolve::OnClickFusion() {
    if (CanFuse()) ConfirmLevelLoss({picked}, [this] { FuseSelectedEquipment(); });
}

void UIElvolve::FuseSelectedEquipment() {
    if (!CanFuse()) return;
    std::vector<EquipmentSave> materials;
    for (int id : picked) materials.push_back(*Save::Equipment.FindEquipment(id));
    EquipmentSave& fused = Fusion::FuseEquipment(picked);
    picked.clear();
    Refresh();
    On::EvolveSuccess.Post();
    GetPanel<UISuccessElvolve>().Show(materials, fused);
}

void UIElvolve::FuseOffOnClicked() { ShowToast("Fusion_Not_Available"); }

void UIElvolve::OnClickAutoFuse() {
    if (!FindMainEquipment()) ConfirmLevelLoss(Fusion::FindFusableEquipment(), [this] { FuseAllEquipment(); });
}

void UIElvolve::FuseAllEquipment() {
    if (FindMainEquipment()) return;
    std::vector<LootData> fused;
    for (const EquipmentSave& piece : Fusion::FuseAllEquipment())
        fused.push_back(EquipmentDataSuper{{piece.Index, piece.Rarity, piece.Level}, piece.Id, piece.Super});
    if (fused.empty()) return ShowToast("No_Auto_Fusion");
    MissionManager::ReportEquipmentFound(fused.size());
    Save::MarkRecordsChanged();
    picked.clear();
    Refresh();
    inventory->sv->ScrollToRow(0);
    On::EvolveSuccess.Post();
    Rewards::Show(fused);
}

using UIElvolveLine = InventoryRow<UIElvolveItem>;
COMPONENT(UIElvolveLine)
COMPONENT(UIElvolvePick)
COMPONENT(UIElvolveItem)
COMPONENT(UIElvolve, UIBackableView)
