#pragma once
#include "engine/world/Pool.h"
#include "engine/world/Template.h"

namespace screens {
// The component type that a callback takes as its first parameter.
template <class F>
struct RowComponent;
template <class F, class T, class Row>
struct RowComponent<void (F::*)(T&, Row) const> {
    using Type = T;
};
}  // namespace screens

// Shows one row object for each element of `rows`. `updateRow` fills in the object. Existing row objects in `container`
// are reused, including samples in the screen's template. Missing row objects are created from `rowTemplate`, and
// superfluous ones are hidden.
//
//     FillRows(*content, *prbItem, Base::GemPack, [](UIGemItem& item, const GemPack& pack) { item.Set(pack); });
template <class Rows, class F>
void FillRows(Object& container, const Template& rowTemplate, const Rows& rows, const F& updateRow) {
    using T = typename screens::RowComponent<decltype(&F::operator())>::Type;
    std::vector<Object*> existing;
    for (auto& child : container.Children())
        if (child->GetComponent<T>()) existing.push_back(child.get());
    size_t count = 0;
    for (auto&& row : rows) {
        Object& object = count < existing.size() ? *existing[count] : Pool::Spawn(rowTemplate, container);
        count++;
        object.SetActive(true);
        updateRow(*object.GetComponent<T>(), row);
    }
    for (size_t i = count; i < existing.size(); i++) {
        existing[i]->SetActive(false);
        if (existing[i]->SourceTemplate) Pool::Release(*existing[i]);
    }
}
