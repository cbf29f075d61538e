#include "ui/events/pattern/EventPanel.h"

#include "panels/dialogs/ShowToast.h"

COMPONENT(InEvent)
COMPONENT(EventPanel, UIBackableView)

void EventPanel::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    if (!FindTabs()) return;
    FindTabs()->ShowFirstPage();
    RunWhileOpen(LeaveEndedPages());
}

void EventPanel::Hide() {
    if (!Busy) UIBackableView::Hide();
}

bool EventPanel::AndroidBackClick() {
    if (Busy) return false;
    return UIBackableView::AndroidBackClick();
}

Routine EventPanel::LeaveEndedPages() {
    while (true) {
        if (!Busy && !GetSpec().Window.IsActive()) FindTabs()->LeaveEndedPages();
        co_await Seconds(1);
    }
}

void EventPanel::OnPeriodEnding(EventPeriodEnd& end) {
    if (end.Event == Get<InEvent>()->Event && ShouldDelayEnd()) end.IsPostponed = true;
}

void EventPanel::OnPeriodChanged(GameEvent event) {
    if (!IsActive() || event != Get<InEvent>()->Event) return;
    ShowToast("End_Event");
    Hide();
}
