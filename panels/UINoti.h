#pragma once
#include <algorithm>

#include "panels/RecordView.h"

// A red dot that tells the player that something is waiting here. It is updated when a record changes and every second.
class UINoti : public RecordView<> {
public:
    Object* content = nullptr;  // the dot; nullptr if only HasNoti() is needed
    FIELDS(content)

    virtual bool HasNoti() { return false; }
    // Shows or hides the dot.
    void Redraw() override;

protected:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }
};

// A dot for a button that leads to other dots. It is visible while any of them has something waiting.
class UINotiLink : public UINoti {
public:
    std::vector<UINoti*> childs;
    FIELDS_AFTER(UINoti, childs)

    bool HasNoti() override { return std::ranges::any_of(childs, &UINoti::HasNoti); }
};
