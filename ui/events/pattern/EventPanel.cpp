/*
 * Opens and closes an event's panel and, once per second while it is open, moves it off pages that
 * need a running event. Busy holds back closing as well as these page changes.
 */
#include "ui/events/pattern/EventPanel.h"

#include "panels/dialogs/ShowToast.h"

COMPONENT(InEvent);
COMPONENT(EventPanel, UIBackableView);

void EventPanel::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    // A panel with a single page stops here, because LeavePagesAfterEventEnd() dereferences the
    // result of FindTabs().
    if (!FindTabs()) return;
    FindTabs()->ShowFirstPage();
    RunWhileOpen(LeavePagesAfterEventEnd());
}

void EventPanel::Hide() {
    if (!Busy) UIBackableView::Hide();
}

bool EventPanel::AndroidBackClick() {
    if (Busy) return false;
    return UIBackableView::AndroidBackClick();
}

Routine EventPanel::LeavePagesAfterEventEnd() {
    while (true) {
        if (!Busy && !GetSpec().Window.IsActive()) FindTabs()->LeavePageAfterEventEnd();
        co_await Seconds(1);
    }
}

void EventPanel::PostponePeriodEndIfNeeded(EventPeriodEnd& periodEnd) {
    if (periodEnd.Event == GetComponent<InEvent>()->Event && ShouldPostponeEventPeriodEnd())
        periodEnd.IsPostponed = true;
}

void EventPanel::OnPeriodChanged(GameEvent event) {
    if (!IsActive() || event != GetComponent<InEvent>()->Event) return;
    ShowNotice("End_Event");
    Hide();
}
