#include "ui/events/pattern/EventPanel.h"

#include "panels/dialogs/Tell.h"

COMPONENT(InEvent)
COMPONENT(EventPanel, UIBackableView)

void EventPanel::Show() {
    if (IsActive()) return;
    UIBackableView::Show();
    if (!Tabs()) return;
    Tabs()->SetStatus();
    RunWhileOpen(LeaveWhatIsOver());
}

void EventPanel::Hide() {
    if (!Busy) UIBackableView::Hide();
}

bool EventPanel::AndroidBackClick() {
    if (Busy) return false;
    return UIBackableView::AndroidBackClick();
}

Routine EventPanel::LeaveWhatIsOver() {
    for (;; co_await Seconds(1))
        if (!Busy && !Spec().Window.IsOn()) Tabs()->LeaveWhatIsOver();
}

void EventPanel::OnTurnEnds(EventPeriodEnd& end) {
    if (end.Event == Get<InEvent>()->Event && HoldsEnd()) end.IsPostponed = true;
}

void EventPanel::OnEventOver(GameEvent event) {
    if (!IsActive() || event != Get<InEvent>()->Event) return;
    Tell("End_Event");
    Hide();
}
