// The list of all gear that the hero does not wear. The hero's page and the blacksmith's panel have a list each, in a
// different order. Only the list on the hero's page has the parts `empty` and `stats`.
#include "ui/progression/gear/UIInventory.h"

#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "save/player/Hero.h"
#include "ui/menu/Destination.h"

namespace {
constexpr size_t PiecesPerRow = 6;
constexpr size_t MaxRowsAboveStats = 2;

// Return sort keys that put the rarest pieces first, and the most powerful ones before weaker ones. These two values
// are negative, because the list is sorted in ascending order. The hero's page sorts by power before type, and the
// blacksmith's list by type before power.
auto GetInventorySortKey(const EquipmentSave* equipment) {
    return std::tuple(-int(equipment->Rarity), -equipment->Power, equipment->Type());
}
auto GetBlacksmithSortKey(const EquipmentSave* equipment) {
    return std::tuple(-int(equipment->Rarity), equipment->Type(), -equipment->Power);
}

// Returns all pieces that the hero does not wear. Excludes pieces that are missing in the tables.
std::vector<const EquipmentSave*> GetStoredEquipment() {
    std::vector<const EquipmentSave*> storedEquipment;
    for (auto& [id, equipment] : Save::Equipment.Pieces())
        if (!equipment.Equiped && equipment.FindTableRow()) storedEquipment.push_back(&equipment);
    return storedEquipment;
}

std::vector<std::vector<int>> SplitIntoRows(const std::vector<const EquipmentSave*>& equipment) {
    std::vector<std::vector<int>> rows;
    for (const EquipmentSave* piece : equipment) {
        const bool needsNewRow = rows.empty() || rows.back().size() == PiecesPerRow;
        if (needsNewRow) rows.emplace_back();
        rows.back().push_back(piece->Id);
    }
    return rows;
}
}  // namespace

void UIInventory::OnWake() {
    RecordView::OnWake();
    Listen(On::EvolveSuccess, &UIInventory::OnEquipmentFused);
}

// Shows the new piece on the hero's page. The blacksmith's panel updates its own list.
void UIInventory::OnEquipmentFused() {
    if (IsBlacksmithList()) return;
    Redraw();
    ScrollToTop();
}

void UIInventory::Redraw() {
    std::vector<const EquipmentSave*> equipment = GetStoredEquipment();
    // Equal pieces stay in the order in which the player received them.
    if (IsBlacksmithList()) std::ranges::stable_sort(equipment, {}, GetBlacksmithSortKey);
    else std::ranges::stable_sort(equipment, {}, GetInventorySortKey);
    rows = SplitIntoRows(equipment);
    if (empty) empty->SetActive(rows.empty());
    if (stats) stats->SetActive(rows.size() <= MaxRowsAboveStats);
    List().SetCount(int(rows.size()));
}

void UIInventory::GoToChests() { OpenMenuScreen(MenuScreen::Chests); }

void UIInventory::QuickEquip() {
    const std::map<EquipmentType, int> betterEquipment = Save::Hero.FindBetterEquipmentIds();
    if (betterEquipment.empty()) {
        ExplainWhyNothingIsBetter();
        return;
    }
    const uint64_t previousPower = Save::Hero.Power;
    for (auto [slot, equipmentId] : betterEquipment) Save::Hero.Equip(slot, equipmentId);
    Save::Hero.UpdatePower();
    On::QuickEquip.Post();
    Save::Hero.Save();
    GetPanel<UIToast>().ShowPowerGain(previousPower);
}

void UIInventory::ExplainWhyNothingIsBetter() {
    // A rarer piece would be better if the player moved the levels of the worn piece to it.
    const bool hasRarerPieceWithoutLevels = Save::Hero.ShouldSwapToRarerEquipment();
    ShowToast(hasRarerPieceWithoutLevels ? "No_Equipment_For_Quick_Button" : "Gear/NothingStronger");
}

using UIEquipment = InventoryRow<UIEquipmentItem>;
COMPONENT(UIInventory);
COMPONENT(UIEquipment);
