#include "engine/screen/RowList.h"

#include "engine/screen/Scroll.h"
#include "engine/world/Pool.h"

COMPONENT(RowList)
static const bool allowsStyles = AllowStyles<RowList>(ComponentType::StyleAccess::AddsComponent);

void RowList::SetCount(int newCount) {
    MeasureRow();
    count = std::max(0, newCount);
    Get<Box>()->UpdateLayout();
    UpdateRows(Refresh::All);
}

void RowList::RefreshRows() { UpdateRows(Refresh::All); }

void RowList::ScrollTo(int index) {
    if (auto* scroll = Owner().FindInParents<Scroll>())
        scroll->ScrollTo(float(std::clamp(index, 0, count)) * GetRowDistance(), 0);
    UpdateRows(Refresh::New);
}

Object* RowList::FindRow(int index) const {
    for (auto& row : rows)
        if (row.Index == index) return row.Source;
    return nullptr;
}

// Sets the size of all rows to the size of a sample.
void RowList::MeasureRow() {
    if (rowSize != Vec{} || !List) return;
    Object& sample = Pool::Spawn(*List, Owner());
    rowSize = sample.Get<Box>()->GetLayoutSize();
    Pool::Release(sample);
}

Vec RowList::GetPreferredSize(float) { return count ? Vec{rowSize.X, GetRowDistance() * float(count) - Gap} : Vec{}; }

void RowList::Update() { UpdateRows(Refresh::New); }

// Ensures that each visible entry has a row. Reuses or releases the rows of entries that are no longer visible.
void RowList::UpdateRows(Refresh refresh) {
    auto* scroll = Owner().FindInParents<Scroll>();
    if (!scroll || !List) return;
    float top = scroll->GetOffset(), bottom = top + scroll->Get<Box>()->GetLayoutSize().Y;
    firstVisible = std::clamp(int(top / GetRowDistance()), 0, std::max(0, count - 1));
    int end = std::min(count, int(bottom / GetRowDistance()) + 1);
    std::vector<Object*> unused;
    std::erase_if(rows, [&](auto& row) {
        bool isVisible = row.Index >= firstVisible && row.Index < end;
        if (!isVisible) unused.push_back(row.Source);
        return !isVisible;
    });
    auto showEntry = [](const Row& row) {
        if (auto* listRow = row.Source->FindInChildren<ListRow>()) listRow->onUpdateItem(row.Index);
    };
    if (refresh == Refresh::All)
        for (auto row : rows) showEntry(row);
    for (int index = firstVisible; index < end; index++) {
        if (FindRow(index)) continue;
        Object* object = unused.empty() ? &Pool::Spawn(*List, Owner()) : unused.back();
        if (!unused.empty()) unused.pop_back();
        object->Get<Box>()->Top = float(index) * GetRowDistance();
        rows.push_back({index, object});
        showEntry(rows.back());
    }
    for (Object* object : unused) Pool::Release(*object);
}
