#include "ui/progression/gear/UIElvolve.h"

#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Rewards.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "ui/progression/gear/UISuccessElvolve.h"

namespace {
RarityEquipment Next(RarityEquipment rarity) { return RarityEquipment(int(rarity) + 1); }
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
    EquipmentSave wanted = source;
    wanted.Rarity = source.GetMaterialRarity();
    wanted.Super = false;
    Set(wanted);
    id = -1;
    item->Get<Box>()->Alpha = .5f;
    item->txtLevel->Owner().SetActive(false);
    if (source.NeedsIdenticalMaterials()) return;
    item->imgIcon->SetPicture("Slot/" + NameOf(source.Type()));  // any piece for that slot will do
    item->uiSetEquipment->Owner().SetActive(false);
}

void UIElvolvePick::Clear() {
    id = -1;
    plus->SetActive(true);
    item->Owner().SetActive(false);
}

void UIElvolvePick::OnClick() {
    if (id != -1) Owner().FindInParents<UIElvolve>()->ToggleOnBoard(id);
}

void UIElvolveItem::Set(int piece) {
    auto& smith = *Owner().FindInParents<UIElvolve>();
    id = piece;
    item->Set(Save::Equipment.Dictionary.at(id));
    pick->SetActive(Contains(smith.GetPicked(), id));
    ban->SetActive(!smith.IsUseful(id));
    dot->SetActive(smith.CanStartWith(id));
}

void UIElvolveItem::OnClick() { Owner().FindInParents<UIElvolve>()->ToggleOnBoard(id); }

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
    return picked.empty() && partners.CanFuse(*Save::Equipment.Find(equipmentId));
}

void UIElvolve::ToggleOnBoard(int equipmentId) {
    if (!IsUseful(equipmentId)) return;
    if (!picked.empty() && equipmentId == picked.front()) picked.clear();
    else if (Contains(picked, equipmentId)) std::erase(picked, equipmentId);
    else if (Save::Equipment.Find(equipmentId)->Rarity == RarityEquipment::Legendary)
        return ShowToast("Item max rarity");
    else if (CanFuse()) return ShowToast("Fusion_Full_Item_Pick");
    else picked.push_back(equipmentId);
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
        EquipmentSave risen = *source;
        risen.Rarity = Next(source->Rarity);
        result->Set(risen);
    }
    partners = {};
    bool canFuseAll = !source && !Fusion::FindAllFusions().empty();
    btnFusionOn->SetActive(CanFuse());
    btnFusionOff->SetActive(!CanFuse());
    btnAutoFusionOn->SetActive(canFuseAll);
    btnAutoFusionOff->SetActive(!source && !canFuseAll);
    inventory->Redraw();
}

// Each group begins with the piece that rises and keeps its levels. The others lose theirs, so he is asked.
void UIElvolve::Confirm(const std::vector<std::vector<int>>& groups, const std::function<void()>& onConfirmed) {
    auto isRaised = [](int id) { return Save::Equipment.Find(id)->Level > 0; };
    auto losesLevels = [&](auto& group) { return std::any_of(group.begin() + 1, group.end(), isRaised); };
    if (std::ranges::none_of(groups, losesLevels)) return onConfirmed();
    GetPanel<UIConfirm>().OnShow(ConfirmType::YesNo, "Warning", "Fusion_Loses_Levels", true, onConfirmed, {});
}

void UIElvolve::OnClickFusion() {
    if (CanFuse()) Confirm({picked}, [this] { Fuse(); });
}

void UIElvolve::Fuse() {
    if (!CanFuse()) return;
    std::vector<EquipmentSave> spent;
    for (int id : picked) spent.push_back(*Save::Equipment.Find(id));
    EquipmentSave& made = Fusion::Fuse(picked);
    picked.clear();
    Refresh();
    On::EvolveSuccess.Post();
    GetPanel<UISuccessElvolve>().Show(spent, made);
}

void UIElvolve::FuseOffOnClicked() { ShowToast("Fusion_Not_Available"); }

void UIElvolve::OnClickAutoFuse() {
    if (!FindMainPiece()) Confirm(Fusion::FindAllFusions(), [this] { FuseAll(); });
}

void UIElvolve::FuseAll() {
    if (FindMainPiece()) return;
    std::vector<LootData> made;
    for (const EquipmentSave& piece : Fusion::FuseAll())
        made.push_back(EquipmentDataSuper{{piece.Index, piece.Rarity, piece.Level}, piece.Id, piece.Super});
    if (made.empty()) return ShowToast("No_Auto_Fusion");
    MissionManager::AddFoundEquipment(made.size());
    Save::MarkChanged();
    picked.clear();
    Refresh();
    inventory->sv->ScrollTo(0);
    On::EvolveSuccess.Post();
    Rewards::Show(made);
}

using UIElvolveLine = InventoryRow<UIElvolveItem>;
COMPONENT(UIElvolveLine)
COMPONENT(UIElvolvePick)
COMPONENT(UIElvolveItem)
COMPONENT(UIElvolve, UIBackableView)
