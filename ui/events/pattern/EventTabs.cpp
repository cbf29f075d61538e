#include "ui/events/pattern/EventTabs.h"

#include "engine/screen/Box.h"
#include "panels/dialogs/Tell.h"
#include "ui/events/pattern/EventPanel.h"

COMPONENT(EventTab)
COMPONENT(EventTabs)

void EventTab::Active(EventTabStatus chosen) {
    bool isChosen = chosen == status;
    mask->SetActive(isChosen);
    icon->Scale = Vec{1, 1} * (isChosen ? 1.3f : 1.f);
    icon->Get<Box>()->Y = isChosen ? -20 : 0;
}

void EventTab::OnClick() {
    EventPanel& panel = *Owner().FindInParents<EventPanel>();
    if (panel.Busy) return;
    if (isPlay && !panel.Spec().Window.IsOn()) return Tell("End_Event");
    panel.Tabs()->ChangeStatus(status);
}

void EventTabs::SetStatus() {
    bool isOver = AfterEnd != EventTabStatus::None && !Owner().FindInParents<EventPanel>()->Spec().Window.IsOn();
    ChangeStatus(isOver ? AfterEnd : First);
}

bool EventTabs::ChangeStatus(EventTabStatus to) {
    if (std::ranges::count(tabItems, to, &EventTab::status) == 0) return false;
    status = to;
    for (auto& view : views->Children()) view->SetActive(view->Name == "view" + NameOf(status));
    for (EventTab* tab : tabItems) tab->Active(status);
    return true;
}

EventTabStatus EventTabs::Missing() const {
    if (std::ranges::count(tabItems, First, &EventTab::status) == 0) return First;
    for (EventTab* tab : tabItems) {
        auto isIts = [tab](auto& view) { return view->Name == "view" + NameOf(tab->status); };
        if (std::ranges::none_of(views->Children(), isIts)) return tab->status;
    }
    return EventTabStatus::None;
}

void EventTabs::LeaveWhatIsOver() {
    auto shown = std::ranges::find(tabItems, status, &EventTab::status);
    if (shown != tabItems.end() && (*shown)->isPlay) SetStatus();
}
