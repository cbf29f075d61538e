#pragma once
#include <algorithm>

#include "panels/RecordView.h"

// A red notification dot. Its visibility is updated every second and when the saved game changes.
class UINoti : public RecordView<> {
public:
    Object* content = nullptr;  // the dot; nullptr if only HasNoti() is needed
    FIELDS(content)

    virtual bool HasNoti() { return false; }
    void Redraw() override;

protected:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }
};

// A notification dot for a button that opens a screen with more notification dots (`childs`). It is visible if any of
// them has a notification.
class UINotiLink : public UINoti {
public:
    std::vector<UINoti*> childs;
    FIELDS_AFTER(UINoti, childs)

    bool HasNoti() override { return std::ranges::any_of(childs, &UINoti::HasNoti); }
};
