#pragma once
#include "engine/screen/FillRows.h"
#include "engine/screen/RowList.h"
#include "framework/Events.h"
#include "panels/RecordView.h"
#include "ui/progression/gear/UIEquipmentItem.h"

ENUM(InventoryType, Blacksmith, Equipment)

// The pieces that the hero does not wear, six to a row, the best first.
class UIInventory : public RecordView<> {
public:
    RowList* sv = nullptr;
    InventoryType order = InventoryType::Equipment;  // the smith sorts by slot before strength
    Object* empty = nullptr;                         // says where gear comes from
    FIELDS(sv, order, empty)
    ACTIONS(QuickEquip, Blacksmith)

    void Redraw() override;
    // The rows as they are listed, with the pieces' numbers.
    const std::vector<std::vector<int>>& Data() const { return rows; }
    // Puts on everything that is better than what is worn.
    void QuickEquip();
    // Goes to the smith.
    void Blacksmith() { On::Blacksmith.Post(); }

protected:
    void OnWake() override;

private:
    void OnEvolve();

    std::vector<std::vector<int>> rows;
};

// One row of it, of cards that show a piece by its number.
template <class Card>
class InventoryRow : public Component, public ListRow {
public:
    Object* content = nullptr;
    const Template* prbItem = nullptr;
    FIELDS(content, prbItem)

    void onUpdateItem(int index) override {
        auto& rows = Owner().template FindInParents<UIInventory>()->Data();
        if (index < int(rows.size()))
            FillRows(*content, *prbItem, rows[index], [](Card& card, int id) { card.Set(id); });
    }
};
