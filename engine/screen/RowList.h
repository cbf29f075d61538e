#pragma once
#include "engine/screen/Visual.h"
#include "engine/world/Template.h"

// What a row of a long list does: it shows the entry of that number.
class ListRow {
public:
    virtual ~ListRow() = default;
    virtual void onUpdateItem(int index) = 0;
};

// A list of any length below one another that makes only the rows that are seen, and shows them again further down.
//
//     sr     scroll fill
//       sv   list=UIEquipment gap=10      # a template with a fixed height that carries a ListRow
class RowList : public Visual {
public:
    const Template* List = nullptr;
    float Gap = 0;
    FIELDS(List, Gap)

    // How many entries there are; rows that are seen are told to show theirs again.
    void SetCount(int count);
    int GetCount() const { return count; }
    // Lets the rows that are seen show their entries again.
    void RefreshRows();
    void ScrollTo(int index);
    // The first entry that is seen.
    int GetFirstVisibleIndex() const { return first; }
    // The row that shows an entry now, or nothing.
    Object* FindRow(int index) const;

    Vec GetPreferredSize(float availableWidth) override;

protected:
    void Update() override;

private:
    struct Shown {
        int Index;
        Object* Row;
    };
    void UpdateRows(bool refreshAll);
    void MeasureRow();
    float GetRowDistance() const { return std::max(1.f, rowSize.Y + Gap); }  // from the top of one row to the next

    int count = 0, first = 0;
    Vec rowSize;
    std::vector<Shown> rows;
};
