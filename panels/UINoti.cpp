#include "panels/UINoti.h"

void UINoti::OnStart() {
    if (IsStart) UpdateNoti();
}

void UINoti::UpdateNoti() {
    IsNoti = HasNoti();
    if (!isLogic) content->SetActive(IsNoti);
    OnChange(IsNoti);
}

void UINoti::LookEachMinute() { RunWhileLive(LookOnAndOn(), Segment::Real); }

Routine UINoti::LookOnAndOn() {
    for (;; UpdateNoti()) co_await Seconds(60);
}

void UINotiLink::OnWake() {
    for (UINoti* child : childs) child->OnChange.Then(*this, &UINotiLink::UpdateNoti);
}

void UINotiLink::OnStart() {
    for (UINoti* child : childs) child->UpdateNoti();
}

void UINotiLink::UpdateNoti(bool) { content->SetActive(std::ranges::any_of(childs, &UINoti::IsNoti)); }

COMPONENT(UINotiLink)
