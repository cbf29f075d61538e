#pragma once
#include "engine/world/Pool.h"
#include "engine/world/Template.h"

namespace screens {
template <class F>
struct RowOf;
template <class F, class T, class Row>
struct RowOf<void (F::*)(T&, Row) const> {
    using Type = T;
};
}  // namespace screens

// Shows exactly these rows: each gets an object made from the template, in their order, and is written on it by
// show(UIGemItem&, row). Objects that already show rows there are used again, samples of the screen too.
//
//     FillRows(*content, *prbItem, Base::GemPack, [](UIGemItem& item, const GemPack& pack) { item.Set(pack); });
template <class Rows, class F>
void FillRows(Object& content, const Template& rowTemplate, const Rows& rows, const F& showRow) {
    using T = typename screens::RowOf<decltype(&F::operator())>::Type;
    std::vector<Object*> there;
    for (auto& child : content.Children())
        if (child->Get<T>()) there.push_back(child.get());
    size_t used = 0;
    for (auto&& row : rows) {
        Object& o = used < there.size() ? *there[used] : Pool::Spawn(rowTemplate, content);
        used++;
        o.SetActive(true);
        showRow(*o.Get<T>(), row);
    }
    for (; used < there.size(); used++) {
        there[used]->SetActive(false);
        if (there[used]->Source) Pool::Release(*there[used]);
    }
}
