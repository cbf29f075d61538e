#include "ui/progression/gear/UIInventory.h"

#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "save/player/Hero.h"

namespace {
constexpr size_t PerRow = 6;

// What comes first in that order; equals stay in the order in which the player got them.
bool IsBefore(InventoryType order, const EquipmentSave& a, const EquipmentSave& b) {
    if (a.Rarity != b.Rarity) return a.Rarity > b.Rarity;
    if (order == InventoryType::Equipment && a.Power != b.Power) return a.Power > b.Power;
    if (a.Type() != b.Type()) return a.Type() < b.Type();
    return a.Power > b.Power;
}
}  // namespace

void UIInventory::OnWake() {
    RecordView::OnWake();
    Listen(On::EvolveSuccess, &UIInventory::OnEvolve);
}

// The smith's own list stays where he chooses.
void UIInventory::OnEvolve() {
    if (order != InventoryType::Equipment) return;
    Redraw();
    sv->ScrollTo(0);
}

void UIInventory::Redraw() {
    std::vector<const EquipmentSave*> pieces;
    for (auto& [id, piece] : Save::Equipment.Dictionary)
        if (!piece.Equiped && piece.FindRow()) pieces.push_back(&piece);  // one without a row waits for it unseen
    std::ranges::stable_sort(pieces, [this](auto* a, auto* b) { return IsBefore(order, *a, *b); });

    rows.clear();
    for (size_t i = 0; i < pieces.size(); i++) {
        if (i % PerRow == 0) rows.emplace_back();
        rows.back().push_back(pieces[i]->Id);
    }
    if (empty) empty->SetActive(rows.empty());
    sv->SetCount(int(rows.size()));
}

void UIInventory::QuickEquip() {
    auto better = Save::Hero.FindBetterEquipment();
    if (better.empty())
        return ShowToast(Save::Hero.HasRarerAfterReset() ? "No_Equipment_For_Quick_Button" : "Gear/NothingStronger");
    uint64_t power = Save::Hero.Power;
    for (auto [slot, id] : better) Save::Hero.Equip(slot, id);
    Save::Hero.Calculator();
    On::QuickEquip.Post();
    Save::Hero.Save();
    GetPanel<UIToast>().ShowPowerGainSince(power);
}

using UIEquipment = InventoryRow<UIEquipmentItem>;
COMPONENT(UIInventory)
COMPONENT(UIEquipment)
