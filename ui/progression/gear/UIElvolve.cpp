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
    item->Get<Box>()->Alpha = 1;
    item->Set(equipment);
    item->txtLevel->Owner().SetActive(true);
    item->uiSetEquipment->Owner().SetActive(true);
}

void UIElvolvePick::ShowHint(const EquipmentSave& source) {
    EquipmentSave material = source;
    material.Rarity = source.GetMaterialRarity();
    material.Super = false;
    Set(material);
    id = -1;
    item->Get<Box>()->Alpha = .5f;
    item->txtLevel->Owner().SetActive(false);
    if (source.NeedsIdenticalMaterials()) return;
    item->imgIcon->SetPicture("Slot/" + NameOf(source.Type()));  // any piece of this type can be used
    item->uiSetEquipment->Owner().SetActive(false);
}

void UIElvolvePick::Clear() {
    id = -1;
    plus->SetActive(true);
    item->Owner().SetActive(false);
}

void UIElvolvePick::OnClick() {
    if (id != -1) Owner().FindInParents<UIElvolve>()->TogglePiece(id);
}

void UIElvolveItem::Set(int piece) {
    auto& blacksmith = *Owner().FindInParents<UIElvolve>();
    id = piece;
    item->Set(Save::Equipment.Dictionary.at(id));
    pick->SetActive(Contains(blacksmith.GetPicked(), id));
    ban->SetActive(!blacksmith.IsUseful(id));
    dot->SetActive(blacksmith.CanStartWith(id));
}

void UIElvolveItem::OnClick() { Owner().FindInParents<UIElvolve>()->TogglePiece(id); }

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

const EquipmentSave* UIElvolve::FindMainPiece() const {
    return picked.empty() ? nullptr : Save::Equipment.Find(picked.front());
}

bool UIElvolve::CanFuse() const {
    return FindMainPiece() && int(picked.size()) == 1 + Fusion::GetMaterialCount(*FindMainPiece());
}

bool UIElvolve::IsUseful(int equipmentId) const {
    return !FindMainPiece() || Contains(picked, equipmentId) ||
           Save::Equipment.Find(equipmentId)->IsReadyEvolve(*FindMainPiece());
}

bool UIElvolve::CanStartWith(int equipmentId) const {
    return picked.empty() && candidates.CanFuse(*Save::Equipment.Find(equipmentId));
}

void UIElvolve::TogglePiece(int equipmentId) {
    if (!IsUseful(equipmentId)) return;
    bool isMainPiece = !picked.empty() && equipmentId == picked.front();
    if (isMainPiece) {
        picked.clear();
    } else if (Contains(picked, equipmentId)) {
        std::erase(picked, equipmentId);
    } else {
        bool isMaxRarity = Save::Equipment.Find(equipmentId)->Rarity == RarityEquipment::Legendary;
        if (isMaxRarity) return ShowToast("Item max rarity");
        if (CanFuse()) return ShowToast("Fusion_Full_Item_Pick");
        picked.push_back(equipmentId);
    }
    Refresh();
}

void UIElvolve::Refresh() {
    auto* source = FindMainPiece();
    for (size_t i = 0; i < slots.size(); i++) {
        bool isNeeded = !source || int(i) <= Fusion::GetMaterialCount(*source);
        slots[i]->Owner().SetActive(isNeeded);
        if (i < picked.size()) slots[i]->Set(*Save::Equipment.Find(picked[i]));
        else if (source) slots[i]->ShowHint(*source);
        else slots[i]->Clear();
    }
    result->Owner().SetActive(source);
    if (source) {
        EquipmentSave upgraded = *source;
        upgraded.Rarity = GetNextRarity(source->Rarity);
        result->Set(upgraded);
    }
    candidates = {};
    bool canFuseAll = !source && !Fusion::FindAllFusions().empty();
    btnFusionOn->SetActive(CanFuse());
    btnFusionOff->SetActive(!CanFuse());
    btnAutoFusionOn->SetActive(canFuseAll);
    btnAutoFusionOff->SetActive(!source && !canFuseAll);
    inventory->Redraw();
}

// Calls `onConfirmed`. Asks for confirmation first if a fusion would destroy materials with levels. The first piece of
// each group keeps its levels.
void UIElvolve::ConfirmLostLevels(const std::vector<std::vector<int>>& groups,
                                  const std::function<void()>& onConfirmed) {
    auto hasLevels = [](int id) { return Save::Equipment.Find(id)->Level > 0; };
    auto losesLevels = [&](auto& group) { return std::any_of(group.begin() + 1, group.end(), hasLevels); };
    if (std::ranges::none_of(groups, losesLevels)) return onConfirmed();
    GetPanel<UIConfirm>().OnShow(ConfirmType::YesNo, "Warning", "Fusion_Loses_Levels", true, onConfirmed, {});
}

void UIElvolve::OnClickFusion() {
    if (CanFuse()) ConfirmLostLevels({picked}, [this] { Fuse(); });
}

void UIElvolve::Fuse() {
    if (!CanFuse()) return;
    std::vector<EquipmentSave> materials;
    for (int id : picked) materials.push_back(*Save::Equipment.Find(id));
    EquipmentSave& fused = Fusion::Fuse(picked);
    picked.clear();
    Refresh();
    On::EvolveSuccess.Post();
    GetPanel<UISuccessElvolve>().Show(materials, fused);
}

void UIElvolve::FuseOffOnClicked() { ShowToast("Fusion_Not_Available"); }

void UIElvolve::OnClickAutoFuse() {
    if (!FindMainPiece()) ConfirmLostLevels(Fusion::FindAllFusions(), [this] { FuseAll(); });
}

void UIElvolve::FuseAll() {
    if (FindMainPiece()) return;
    std::vector<LootData> fused;
    for (const EquipmentSave& piece : Fusion::FuseAll())
        fused.push_back(EquipmentDataSuper{{piece.Index, piece.Rarity, piece.Level}, piece.Id, piece.Super});
    if (fused.empty()) return ShowToast("No_Auto_Fusion");
    MissionManager::AddFoundEquipment(fused.size());
    Save::MarkChanged();
    picked.clear();
    Refresh();
    inventory->sv->ScrollTo(0);
    On::EvolveSuccess.Post();
    Rewards::Show(fused);
}

using UIElvolveLine = InventoryRow<UIElvolveItem>;
COMPONENT(UIElvolveLine)
COMPONENT(UIElvolvePick)
COMPONENT(UIElvolveItem)
COMPONENT(UIElvolve, UIBackableView)
