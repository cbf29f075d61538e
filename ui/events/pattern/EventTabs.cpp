/*
 * Switches between the pages of an event panel. A tap on a tab goes through EventTab::OnClick() to
 * EventTabs::ShowPage(), which activates the matching view and updates the highlight of the tabs.
 * EventPanel calls ShowFirstPage() when it opens and LeavePageAfterEventEnd() repeatedly, so that
 * the page follows the end of the event.
 */
#include "ui/events/pattern/EventTabs.h"

#include "engine/screen/Box.h"
#include "panels/dialogs/ShowToast.h"
#include "ui/events/pattern/EventPanel.h"

COMPONENT(EventTab);
COMPONENT(EventTabs);

void EventTab::UpdateHighlight(EventPage selectedPage) {
    constexpr float selectedScale = 1.3f, selectedY = -20;  // pixels
    const bool isSelected = selectedPage == status;
    mask->SetActive(isSelected);
    icon->Scale = Vec{1, 1} * (isSelected ? selectedScale : 1);
    icon->GetComponent<Box>()->Y = isSelected ? selectedY : 0;
}

void EventTab::OnClick() {
    EventPanel& panel = *Owner().FindComponentInParents<EventPanel>();
    if (panel.Busy) return;
    const bool isAvailable = !isPlay || panel.GetSpec().Window.IsActive();
    if (isAvailable) panel.FindTabs()->ShowPage(status);
    else ShowToast("End_Event");
}

void EventTabs::ShowFirstPage() {
    const EventSpec& event = Owner().FindComponentInParents<EventPanel>()->GetSpec();
    const bool hasPageAfterEnd = AfterEnd != EventPage::None;
    ShowPage(hasPageAfterEnd && !event.Window.IsActive() ? AfterEnd : First);
}

bool EventTabs::ShowPage(EventPage newStatus) {
    // Checked before anything changes, so a page without a tab leaves the current page and the
    // highlight as they are.
    if (std::ranges::count(tabItems, newStatus, &EventTab::status) == 0) return false;
    status = newStatus;
    for (auto& view : views->Children()) view->SetActive(view->Name == "view" + GetEnumName(status));
    for (EventTab* tab : tabItems) tab->UpdateHighlight(status);
    return true;
}

EventPage EventTabs::FindPageMissingInTemplate() const {
    // The loop below covers only pages that have a tab, so a start page without one needs its own
    // check.
    if (std::ranges::count(tabItems, First, &EventTab::status) == 0) return First;
    for (EventTab* tab : tabItems) {
        auto isPageOfTab = [tab](auto& view) { return view->Name == "view" + GetEnumName(tab->status); };
        if (std::ranges::none_of(views->Children(), isPageOfTab)) return tab->status;
    }
    return EventPage::None;
}

void EventTabs::LeavePageAfterEventEnd() {
    auto currentTab = std::ranges::find(tabItems, status, &EventTab::status);
    if (currentTab != tabItems.end() && (*currentTab)->isPlay) ShowFirstPage();
}
