#include "engine/screen/RowList.h"

#include "engine/screen/Scroll.h"
#include "engine/world/Pool.h"

COMPONENT(RowList)
static const bool isOpen = OpenToStyles<RowList>(ComponentType::Open::Makes);

void RowList::SetCount(int entries) {
    MeasureRow();
    count = std::max(0, entries);
    Get<Box>()->Refresh();
    Fill(true);
}

void RowList::Refresh() { Fill(true); }

void RowList::ScrollTo(int index) {
    if (auto* scroll = Owner().GetAbove<Scroll>()) scroll->GlideTo(float(std::clamp(index, 0, count)) * Pitch(), 0);
    Fill(false);
}

Object* RowList::Row(int index) const {
    for (auto& shown : rows)
        if (shown.Index == index) return shown.Row;
    return nullptr;
}

// The first row ever made says how big they all are.
void RowList::MeasureRow() {
    if (rowSize != Vec{} || !List) return;
    Object& sample = Pool::Spawn(*List, Owner());
    rowSize = sample.Get<Box>()->Extent();
    Pool::GiveBack(sample);
}

Vec RowList::Wants(float) { return count ? Vec{rowSize.X, Pitch() * float(count) - Gap} : Vec{}; }

void RowList::Update() { Fill(false); }

// Sees to it that each entry in view has a row.
void RowList::Fill(bool again) {
    auto* scroll = Owner().GetAbove<Scroll>();
    if (!scroll || !List) return;
    float top = scroll->Offset(), bottom = top + scroll->Get<Box>()->Extent().Y;
    first = std::clamp(int(top / Pitch()), 0, std::max(0, count - 1));
    int end = std::min(count, int(bottom / Pitch()) + 1);
    std::vector<Object*> free;
    std::erase_if(rows, [&](auto& shown) {
        bool seen = shown.Index >= first && shown.Index < end;
        if (!seen) free.push_back(shown.Row);
        return !seen;
    });
    auto show = [](const Shown& shown) {
        if (auto* row = shown.Row->GetBelow<ListRow>()) row->onUpdateItem(shown.Index);
    };
    if (again)
        for (auto shown : rows) show(shown);
    for (int i = first; i < end; i++) {
        if (Row(i)) continue;
        Object* row = free.empty() ? &Pool::Spawn(*List, Owner()) : free.back();
        if (!free.empty()) free.pop_back();
        Box& box = *row->Get<Box>();
        box.Top = float(i) * Pitch();
        rows.push_back({i, row});
        show(rows.back());
    }
    for (Object* row : free) Pool::GiveBack(*row);
}
