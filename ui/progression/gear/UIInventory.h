#pragma once
#include "engine/screen/FillRows.h"
#include "engine/screen/RowList.h"
#include "framework/Events.h"
#include "panels/RecordView.h"
#include "ui/progression/gear/UIEquipmentItem.h"

ENUM(InventoryType, Blacksmith, Equipment)

// Lists the equipment that the hero does not wear. The best pieces come first.
class UIInventory : public RecordView<> {
public:
    RowList* sv = nullptr;
    InventoryType order = InventoryType::Equipment;  // the blacksmith's list is sorted by type before power
    // The parts below the list. They are visible as long as the list is short.
    Object* more = nullptr;   // says where the player finds more equipment
    Object* stats = nullptr;  // the hero's stats; nullptr in the blacksmith's panel
    Box* sr = nullptr;        // the view that scrolls the list
    FIELDS(sv, order, more, stats, sr)
    ACTIONS(QuickEquip, Blacksmith, GoToChests)

    void Redraw() override;
    void ScrollToTop() { List().ScrollToEntry(0); }
    // Returns the displayed rows. Each row contains the IDs of its pieces.
    const std::vector<std::vector<int>>& Data() const { return rows; }

    // Called when the player taps a button on the hero's page, see InventoryButtons.cpp.
    // Equips all pieces that are better than the hero's current equipment.
    void QuickEquip();
    void Blacksmith();
    void GoToChests();

protected:
    void OnWake() override;

private:
    RowList& List() const { return *sv; }
    bool IsBlacksmithList() const { return order == InventoryType::Blacksmith; }
    void ShowPartsBelowShortList();
    void OnEquipmentFused();
    void ExplainWhyNothingIsBetter();

    std::vector<std::vector<int>> rows;
};

// A row of the inventory. Each `Card` displays a piece by its ID.
template <class Card>
class InventoryRow : public Component, public ListRow {
public:
    Object* content = nullptr;
    const Template* prbItem = nullptr;
    FIELDS(content, prbItem)

    void onUpdateItem(int index) override {
        auto& rows = Owner().template FindComponentInParents<UIInventory>()->Data();
        const std::vector<int> noPieces;
        const std::vector<int>& pieces = index < int(rows.size()) ? rows[index] : noPieces;
        FillRows(*content, *prbItem, pieces, [](Card& card, int id) { card.Set(id); });
    }
};
