#include "ui/events/pattern/EventTabs.h"

#include "engine/screen/Box.h"
#include "panels/dialogs/ShowToast.h"
#include "ui/events/pattern/EventPanel.h"

COMPONENT(EventTab)
COMPONENT(EventTabs)

void EventTab::UpdateHighlight(EventTabStatus selectedTab) {
    bool isSelected = selectedTab == status;
    mask->SetActive(isSelected);
    icon->Scale = Vec{1, 1} * (isSelected ? 1.3f : 1.f);
    icon->GetComponent<Box>()->Y = isSelected ? -20 : 0;
}

void EventTab::OnClick() {
    EventPanel& panel = *Owner().FindComponentInParents<EventPanel>();
    if (panel.Busy) return;
    if (isPlay && !panel.GetSpec().Window.IsActive()) return ShowToast("End_Event");
    panel.FindTabs()->ShowPage(status);
}

void EventTabs::ShowFirstPage() {
    bool showsAfterEnd =
        AfterEnd != EventTabStatus::None && !Owner().FindComponentInParents<EventPanel>()->GetSpec().Window.IsActive();
    ShowPage(showsAfterEnd ? AfterEnd : First);
}

bool EventTabs::ShowPage(EventTabStatus newStatus) {
    if (std::ranges::count(tabItems, newStatus, &EventTab::status) == 0) return false;
    status = newStatus;
    for (auto& view : views->Children()) view->SetActive(view->Name == "view" + GetEnumName(status));
    for (EventTab* tab : tabItems) tab->UpdateHighlight(status);
    return true;
}

EventTabStatus EventTabs::FindMissingPage() const {
    if (std::ranges::count(tabItems, First, &EventTab::status) == 0) return First;
    for (EventTab* tab : tabItems) {
        auto isPageOfTab = [tab](auto& view) { return view->Name == "view" + GetEnumName(tab->status); };
        if (std::ranges::none_of(views->Children(), isPageOfTab)) return tab->status;
    }
    return EventTabStatus::None;
}

void EventTabs::LeavePageAfterEventEnd() {
    auto currentTab = std::ranges::find(tabItems, status, &EventTab::status);
    if (currentTab != tabItems.end() && (*currentTab)->isPlay) ShowFirstPage();
}
