#include "ui/progression/gear/UIInventory.h"

#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "save/player/Hero.h"

namespace {
constexpr size_t PiecesPerRow = 6;

// Whether `a` is listed before `b`. Equal pieces stay in the order in which the player received them.
bool IsBefore(InventoryType order, const EquipmentSave& a, const EquipmentSave& b) {
    if (a.Rarity != b.Rarity) return a.Rarity > b.Rarity;
    if (order == InventoryType::Equipment && a.Power != b.Power) return a.Power > b.Power;
    if (a.Type() != b.Type()) return a.Type() < b.Type();
    return a.Power > b.Power;
}
}  // namespace

void UIInventory::OnWake() {
    RecordView::OnWake();
    Listen(On::EvolveSuccess, &UIInventory::OnEquipmentFused);
}

// Updates the inventory and scrolls to the top. Does nothing in the blacksmith's list, which keeps its scroll position.
void UIInventory::OnEquipmentFused() {
    if (order != InventoryType::Equipment) return;
    Redraw();
    sv->ScrollToRow(0);
}

void UIInventory::Redraw() {
    std::vector<const EquipmentSave*> pieces;
    for (auto& [id, piece] : Save::Equipment.Dictionary)
        if (!piece.Equiped && piece.FindTableRow())
            pieces.push_back(&piece);  // hides pieces that are missing in the tables
    std::ranges::stable_sort(pieces, [this](auto* a, auto* b) { return IsBefore(order, *a, *b); });

    rows.clear();
    for (size_t i = 0; i < pieces.size(); i++) {
        if (i % PiecesPerRow == 0) rows.emplace_back();
        rows.back().push_back(pieces[i]->Id);
    }
    if (empty) empty->SetActive(rows.empty());
    sv->SetCount(int(rows.size()));
}

void UIInventory::QuickEquip() {
    auto betterPieces = Save::Hero.FindBetterEquipment();
    if (betterPieces.empty())
        return ShowToast(Save::Hero.HasBetterEquipmentAfterLevelReset() ? "No_Equipment_For_Quick_Button"
                                                                        : "Gear/NothingStronger");
    uint64_t power = Save::Hero.Power;
    for (auto [slot, id] : betterPieces) Save::Hero.Equip(slot, id);
    Save::Hero.Calculator();
    On::QuickEquip.Post();
    Save::Hero.Save();
    GetPanel<UIToast>().ShowPowerGainSince(power);
}

using UIEquipment = InventoryRow<UIEquipmentItem>;
COMPONENT(UIInventory)
COMPONENT(UIEquipment)
