// A scrolling list of many entries. Only the visible entries have row objects, which the list reuses while the player
// scrolls. In each step, UpdateRows() gives a row to each entry that has become visible. All other rows keep their
// content until RefreshRows() is called.
#include "engine/screen/RowList.h"

#include "engine/screen/Scroll.h"
#include "engine/world/Pool.h"

COMPONENT(RowList);
STYLE_ACCESS(RowList, AddsComponent);

void RowList::SetCount(int newCount) {
    MeasureRow();
    count = std::max(0, newCount);
    GetComponent<Box>()->UpdateLayout();
    UpdateRows(Refresh::AllRows);
}

void RowList::RefreshRows() { UpdateRows(Refresh::AllRows); }

void RowList::ScrollToEntry(int entryIndex) {
    if (auto* scroll = Owner().FindComponentInParents<Scroll>())
        scroll->ScrollTo(float(std::clamp(entryIndex, 0, count)) * GetRowHeightWithGap(), 0);
    UpdateRows(Refresh::NewRows);
}

Object* RowList::FindVisibleRow(int entryIndex) const {
    for (auto& row : rows)
        if (row.Index == entryIndex) return row.RowObject;
    return nullptr;
}

// Sets the size of all rows to the size of a sample.
void RowList::MeasureRow() {
    const bool isMeasured = rowSize != Vec{};
    if (isMeasured || !GetRowTemplate()) return;
    Object& sample = Pool::Spawn(*GetRowTemplate(), Owner());
    rowSize = sample.GetComponent<Box>()->GetLayoutSize();
    Pool::Release(sample);
}

Vec RowList::GetPreferredSize(float) {
    return count ? Vec{rowSize.X, GetRowHeightWithGap() * float(count) - Gap} : Vec{};
}

void RowList::Update() { UpdateRows(Refresh::NewRows); }

// Ensures that each visible entry has a row. Reuses or releases the rows of entries that are no longer visible.
void RowList::UpdateRows(Refresh rowsToRefresh) {
    auto* scroll = Owner().FindComponentInParents<Scroll>();
    if (!scroll || !GetRowTemplate()) return;
    const float rowDistance = GetRowHeightWithGap();
    const float top = scroll->GetOffset();
    const float bottom = top + scroll->GetComponent<Box>()->GetLayoutSize().Y;
    firstVisible = std::clamp(int(top / rowDistance), 0, std::max(0, count - 1));
    const int visibleEnd = std::min(count, int(bottom / rowDistance) + 1);  // index after the last visible entry

    std::vector<Object*> unusedObjects = RemoveRowsOutside(firstVisible, visibleEnd);
    if (rowsToRefresh == Refresh::AllRows)
        for (const VisibleRow& row : rows) RefreshRowObject(row);
    for (int index = firstVisible; index < visibleEnd; index++) {
        const bool hasRow = FindVisibleRow(index) != nullptr;
        if (!hasRow) AddRow(index, unusedObjects);
    }
    for (Object* object : unusedObjects) Pool::Release(*object);
}

// Removes the rows of entries that are no longer visible. Returns the objects of these rows.
std::vector<Object*> RowList::RemoveRowsOutside(int visibleBegin, int visibleEnd) {
    const auto isHidden = [&](const VisibleRow& row) { return row.Index < visibleBegin || row.Index >= visibleEnd; };
    std::vector<Object*> unusedObjects;
    for (const VisibleRow& row : rows)
        if (isHidden(row)) unusedObjects.push_back(row.RowObject);
    std::erase_if(rows, isHidden);
    return unusedObjects;
}

// Adds a row for an entry. Reuses an unused object if there is one.
void RowList::AddRow(int entryIndex, std::vector<Object*>& reusableObjects) {
    Object* rowObject = nullptr;
    if (reusableObjects.empty()) {
        rowObject = &Pool::Spawn(*GetRowTemplate(), Owner());
    } else {
        rowObject = reusableObjects.back();
        reusableObjects.pop_back();
    }
    rowObject->GetComponent<Box>()->Top = float(entryIndex) * GetRowHeightWithGap();
    rows.push_back({.Index = entryIndex, .RowObject = rowObject});
    RefreshRowObject(rows.back());
}

// Shows the current content of the row's entry.
void RowList::RefreshRowObject(const VisibleRow& row) {
    if (auto* listRow = row.RowObject->FindComponentInChildren<ListRow>()) listRow->onUpdateItem(row.Index);
}
