#include "engine/screen/RowList.h"

#include "engine/screen/Scroll.h"
#include "engine/world/Pool.h"

COMPONENT(RowList)
static const bool isOpen = AllowStyles<RowList>(ComponentType::StyleAccess::AddsComponent);

void RowList::SetCount(int entries) {
    MeasureRow();
    count = std::max(0, entries);
    Get<Box>()->UpdateLayout();
    UpdateRows(true);
}

void RowList::RefreshRows() { UpdateRows(true); }

void RowList::ScrollTo(int index) {
    if (auto* scroll = Owner().FindInParents<Scroll>())
        scroll->ScrollTo(float(std::clamp(index, 0, count)) * GetRowDistance(), 0);
    UpdateRows(false);
}

Object* RowList::FindRow(int index) const {
    for (auto& shown : rows)
        if (shown.Index == index) return shown.Row;
    return nullptr;
}

// The first row ever made says how big they all are.
void RowList::MeasureRow() {
    if (rowSize != Vec{} || !List) return;
    Object& sample = Pool::Spawn(*List, Owner());
    rowSize = sample.Get<Box>()->GetLayoutSize();
    Pool::Release(sample);
}

Vec RowList::GetPreferredSize(float) { return count ? Vec{rowSize.X, GetRowDistance() * float(count) - Gap} : Vec{}; }

void RowList::Update() { UpdateRows(false); }

// Sees to it that each entry in view has a row.
void RowList::UpdateRows(bool refreshAll) {
    auto* scroll = Owner().FindInParents<Scroll>();
    if (!scroll || !List) return;
    float top = scroll->GetOffset(), bottom = top + scroll->Get<Box>()->GetLayoutSize().Y;
    first = std::clamp(int(top / GetRowDistance()), 0, std::max(0, count - 1));
    int end = std::min(count, int(bottom / GetRowDistance()) + 1);
    std::vector<Object*> free;
    std::erase_if(rows, [&](auto& shown) {
        bool seen = shown.Index >= first && shown.Index < end;
        if (!seen) free.push_back(shown.Row);
        return !seen;
    });
    auto show = [](const Shown& shown) {
        if (auto* row = shown.Row->FindInChildren<ListRow>()) row->onUpdateItem(shown.Index);
    };
    if (refreshAll)
        for (auto shown : rows) show(shown);
    for (int i = first; i < end; i++) {
        if (FindRow(i)) continue;
        Object* row = free.empty() ? &Pool::Spawn(*List, Owner()) : free.back();
        if (!free.empty()) free.pop_back();
        Box& box = *row->Get<Box>();
        box.Top = float(i) * GetRowDistance();
        rows.push_back({i, row});
        show(rows.back());
    }
    for (Object* row : free) Pool::Release(*row);
}
