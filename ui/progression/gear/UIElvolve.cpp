#include "ui/progression/gear/UIElvolve.h"

#include "panels/SceneRoot.h"
#include "panels/dialogs/Tell.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Rewards.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "ui/progression/gear/UISuccessElvolve.h"

namespace {
RarityEquipment Next(RarityEquipment rarity) { return RarityEquipment(int(rarity) + 1); }
}  // namespace

void UIElvolvePick::Set(const EquipmentSave& piece) {
    id = piece.Id;
    plus->SetActive(false);
    item->Owner().SetActive(true);
    item->Get<Box>()->Alpha = 1;
    item->Set(piece);
    item->txtLevel->Owner().SetActive(true);
    item->uiSetEquipment->Owner().SetActive(true);
}

void UIElvolvePick::Hint(const EquipmentSave& source) {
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
    if (id != -1) Owner().FindInParents<UIElvolve>()->Pick(id);
}

void UIElvolveItem::Set(int piece) {
    auto& smith = *Owner().FindInParents<UIElvolve>();
    id = piece;
    item->Set(Save::Equipment.Dictionary.at(id));
    pick->SetActive(Contains(smith.Picked(), id));
    ban->SetActive(!smith.IsOfUse(id));
    dot->SetActive(smith.CanBegin(id));
}

void UIElvolveItem::OnClick() { Owner().FindInParents<UIElvolve>()->Pick(id); }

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

const EquipmentSave* UIElvolve::Source() const {
    return picked.empty() ? nullptr : Save::Equipment.Find(picked.front());
}

bool UIElvolve::IsReady() const { return Source() && int(picked.size()) == 1 + Fusion::GetMaterialCount(*Source()); }

bool UIElvolve::IsOfUse(int id) const {
    return !Source() || Contains(picked, id) || Save::Equipment.Find(id)->IsReadyEvolve(*Source());
}

bool UIElvolve::CanBegin(int id) const { return picked.empty() && partners.CanFuse(*Save::Equipment.Find(id)); }

void UIElvolve::Pick(int id) {
    if (!IsOfUse(id)) return;
    if (!picked.empty() && id == picked.front()) picked.clear();
    else if (Contains(picked, id)) std::erase(picked, id);
    else if (Save::Equipment.Find(id)->Rarity == RarityEquipment::Legendary) return Tell("Item max rarity");
    else if (IsReady()) return Tell("Fusion_Full_Item_Pick");
    else picked.push_back(id);
    Refresh();
}

void UIElvolve::Refresh() {
    auto* source = Source();
    for (size_t i = 0; i < slots.size(); i++) {
        bool isNeeded = !source || int(i) <= Fusion::GetMaterialCount(*source);
        slots[i]->Owner().SetActive(isNeeded);
        if (i < picked.size()) slots[i]->Set(*Save::Equipment.Find(picked[i]));
        else if (source) slots[i]->Hint(*source);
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
    btnFusionOn->SetActive(IsReady());
    btnFusionOff->SetActive(!IsReady());
    btnAutoFusionOn->SetActive(canFuseAll);
    btnAutoFusionOff->SetActive(!source && !canFuseAll);
    inventory->Redraw();
}

// Each group begins with the piece that rises and keeps its levels. The others lose theirs, so he is asked.
void UIElvolve::Confirm(const std::vector<std::vector<int>>& groups, const std::function<void()>& fuse) {
    auto isRaised = [](int id) { return Save::Equipment.Find(id)->Level > 0; };
    auto losesLevels = [&](auto& group) { return std::any_of(group.begin() + 1, group.end(), isRaised); };
    if (std::ranges::none_of(groups, losesLevels)) return fuse();
    Panel<UIConfirm>().OnShow(ConfirmType::YesNo, "Warning", "Fusion_Loses_Levels", true, fuse, {});
}

void UIElvolve::OnClickFusion() {
    if (IsReady()) Confirm({picked}, [this] { Fuse(); });
}

void UIElvolve::Fuse() {
    if (!IsReady()) return;
    std::vector<EquipmentSave> spent;
    for (int id : picked) spent.push_back(*Save::Equipment.Find(id));
    EquipmentSave& made = Fusion::Fuse(picked);
    picked.clear();
    Refresh();
    On::EvolveSuccess.Post();
    Panel<UISuccessElvolve>().Show(spent, made);
}

void UIElvolve::FuseOffOnClicked() { Tell("Fusion_Not_Available"); }

void UIElvolve::OnClickAutoFuse() {
    if (!Source()) Confirm(Fusion::FindAllFusions(), [this] { FuseAll(); });
}

void UIElvolve::FuseAll() {
    if (Source()) return;
    std::vector<LootData> made;
    for (const EquipmentSave& piece : Fusion::FuseAll())
        made.push_back(EquipmentDataSuper{{piece.Index, piece.Rarity, piece.Level}, piece.Id, piece.Super});
    if (made.empty()) return Tell("No_Auto_Fusion");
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
