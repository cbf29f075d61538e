#include "panels/UINoti.h"

void UINoti::Redraw() {
    if (content) content->SetActive(HasNoti());
}

void UINoti::OnEnable() { RunWhileLive(LookOnAndOn(), Segment::Real); }

Routine UINoti::LookOnAndOn() {
    for (;; co_await Seconds(1)) Redraw();
}

COMPONENT(UINotiLink, UINoti)
