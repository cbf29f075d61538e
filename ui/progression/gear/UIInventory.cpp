// The list of all gear that the hero does not wear. There are two such lists, on the hero's page and in the
// blacksmith's panel. They have different orders. The one on the hero's page always has at least one row.
#include "ui/progression/gear/UIInventory.h"

#include "framework/Events.h"

namespace {
constexpr size_t PiecesPerRow = 6;
constexpr size_t MaxRowsOfShortList = 2;

// Puts the rarest pieces first, and the most powerful ones before weaker ones. Lists are sorted in ascending order, so
// the highest value needs the lowest key.
auto GetSortKeyForHeroPage(const EquipmentSave* piece) {
    const int rarestFirst = -int(piece->Rarity), strongestFirst = -piece->Power;
    return std::tuple(rarestFirst, strongestFirst, piece->Type());
}

// Puts the rarest pieces first, and pieces of the same type next to each other, because they can be fused.
auto GetSortKeyForBlacksmith(const EquipmentSave* piece) {
    const int rarestFirst = -int(piece->Rarity), strongestFirst = -piece->Power;
    return std::tuple(rarestFirst, piece->Type(), strongestFirst);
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
    if (IsBlacksmithList()) std::ranges::stable_sort(equipment, {}, GetSortKeyForBlacksmith);
    else std::ranges::stable_sort(equipment, {}, GetSortKeyForHeroPage);
    rows = SplitIntoRows(equipment);
    ShowPartsBelowShortList();
    const size_t minRowCount = IsBlacksmithList() ? 0 : 1;
    List().SetCount(int(std::max(minRowCount, rows.size())));
}

// A long list fills the whole panel instead.
void UIInventory::ShowPartsBelowShortList() {
    const bool isShort = rows.size() <= MaxRowsOfShortList;
    more->SetActive(isShort);
    if (stats) stats->SetActive(isShort);
    sr->Grow = isShort ? 0 : 1;
}

// A row of the list on the hero's page. The blacksmith's list has its own kind of rows.
using UIEquipment = InventoryRow<UIEquipmentItem>;
COMPONENT(UIEquipment);
COMPONENT(UIInventory);
