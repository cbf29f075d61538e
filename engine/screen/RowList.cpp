#include "engine/screen/RowList.h"

#include "engine/screen/Scroll.h"
#include "engine/world/Pool.h"

COMPONENT(RowList)
static const bool allowsStyles = SetStyleAccess<RowList>(ComponentType::StyleAccess::AddsComponent);

void RowList::SetCount(int newCount) {
    MeasureRow();
    count = std::max(0, newCount);
    GetComponent<Box>()->UpdateLayout();
    UpdateRows(RowFilter::All);
}

void RowList::RefreshRows() { UpdateRows(RowFilter::All); }

void RowList::ScrollToRow(int rowIndex) {
    if (auto* scroll = Owner().FindComponentInParents<Scroll>())
        scroll->ScrollTo(float(std::clamp(rowIndex, 0, count)) * GetRowHeightWithGap(), 0);
    UpdateRows(RowFilter::New);
}

Object* RowList::FindVisibleRow(int rowIndex) const {
    for (auto& row : rows)
        if (row.Index == rowIndex) return row.Source;
    return nullptr;
}

// Sets the size of all rows to the size of a sample.
void RowList::MeasureRow() {
    if (rowSize != Vec{} || !List) return;
    Object& sample = Pool::Spawn(*List, Owner());
    rowSize = sample.GetComponent<Box>()->GetLayoutSize();
    Pool::Release(sample);
}

Vec RowList::GetPreferredSize(float) {
    return count ? Vec{rowSize.X, GetRowHeightWithGap() * float(count) - Gap} : Vec{};
}

void RowList::Update() { UpdateRows(RowFilter::New); }

// Ensures that each visible entry has a row. Reuses or releases the rows of entries that are no longer visible.
void RowList::UpdateRows(RowFilter rowsToUpdate) {
    auto* scroll = Owner().FindComponentInParents<Scroll>();
    if (!scroll || !List) return;
    float top = scroll->GetOffset(), bottom = top + scroll->GetComponent<Box>()->GetLayoutSize().Y;
    firstVisible = std::clamp(int(top / GetRowHeightWithGap()), 0, std::max(0, count - 1));
    int end = std::min(count, int(bottom / GetRowHeightWithGap()) + 1);
    std::vector<Object*> unused;
    std::erase_if(rows, [&](auto& row) {
        bool isVisible = row.Index >= firstVisible && row.Index < end;
        if (!isVisible) unused.push_back(row.Source);
        return !isVisible;
    });
    auto showEntry = [](const Row& row) {
        if (auto* listRow = row.Source->FindComponentInChildren<ListRow>()) listRow->onUpdateItem(row.Index);
    };
    if (rowsToUpdate == RowFilter::All)
        for (auto row : rows) showEntry(row);
    for (int index = firstVisible; index < end; index++) {
        if (FindVisibleRow(index)) continue;
        Object* object = unused.empty() ? &Pool::Spawn(*List, Owner()) : unused.back();
        if (!unused.empty()) unused.pop_back();
        object->GetComponent<Box>()->Top = float(index) * GetRowHeightWithGap();
        rows.push_back({index, object});
        showEntry(rows.back());
    }
    for (Object* object : unused) Pool::Release(*object);
}
