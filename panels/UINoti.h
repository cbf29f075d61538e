#pragma once
#include <algorithm>

#include "panels/RecordView.h"

// A red dot: something waits here. It looks when a record has changed, and each second for what comes with the time.
class UINoti : public RecordView<> {
public:
    Object* content = nullptr;  // the dot; without one, others ask whether something waits
    FIELDS(content)

    virtual bool HasNoti() { return false; }
    // Looks now.
    void Redraw() override;

protected:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }
};

// The dot of a button that leads to others: lit while something waits behind one of them.
class UINotiLink : public UINoti {
public:
    std::vector<UINoti*> childs;
    FIELDS_AFTER(UINoti, childs)

    bool HasNoti() override { return std::ranges::any_of(childs, &UINoti::HasNoti); }
};
