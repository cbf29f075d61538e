#pragma once
#include "engine/screen/Visual.h"
#include "engine/world/Template.h"

// Interface of a row in a RowList. The row shows the list entry with the given index.
class ListRow {
public:
    virtual ~ListRow() = default;
    virtual void onUpdateItem(int index) = 0;
};

// A vertical list that creates only the visible rows and reuses them while scrolling, so it can have any length.
//
//     sr     scroll fill
//       sv   list=UIEquipment gap=10      # a template with a fixed height and a ListRow component
class RowList : public Visual {
public:
    const Template* List = nullptr;  // the template of a row
    float Gap = 0;
    FIELDS(List, Gap)

    // Sets the number of entries and refreshes the visible rows.
    void SetCount(int rowCount);
    int GetCount() const { return count; }
    // Calls onUpdateItem() for all visible rows.
    void RefreshRows();
    void ScrollToEntry(int entryIndex);
    // Returns the index of the first visible entry.
    int GetFirstVisibleIndex() const { return firstVisible; }
    // Returns the row that shows the entry with this index, or nullptr if the entry is not visible.
    Object* FindVisibleRow(int entryIndex) const;

    Vec GetPreferredSize(float availableWidth) override;

protected:
    void Update() override;

private:
    struct VisibleRow {
        int Index;  // index of the displayed entry
        Object* RowObject;
    };
    enum class Refresh { NewRows, AllRows };  // which rows call onUpdateItem() to show their current content
    const Template* GetRowTemplate() const { return List; }
    void UpdateRows(Refresh rowsToRefresh);
    std::vector<Object*> RemoveRowsOutside(int visibleBegin, int visibleEnd);
    void AddRow(int entryIndex, std::vector<Object*>& reusableObjects);
    static void RefreshRowObject(const VisibleRow& row);
    void MeasureRow();
    // Returns the distance between the tops of two neighboring rows.
    float GetRowHeightWithGap() const { return std::max(1.f, rowSize.Y + Gap); }

    int count = 0, firstVisible = 0;
    Vec rowSize;
    std::vector<VisibleRow> rows;
};
