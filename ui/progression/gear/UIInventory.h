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
    Object* empty = nullptr;  // explains where equipment comes from; visible if the list is empty
    Object* stats = nullptr;  // optional; fills the space below a short list
    FIELDS(sv, order, empty, stats)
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
        if (index < int(rows.size()))
            FillRows(*content, *prbItem, rows[index], [](Card& card, int id) { card.Set(id); });
    }
};
