#include "ui/events/pattern/EventPanel.h"

#include "panels/dialogs/Tell.h"

COMPONENT(InEvent)
COMPONENT(EventPanel, UIBackableView)

void EventPanel::Show() {
    if (IsActive) return;
    UIBackableView::Show();
    if (Tabs()) Tabs()->SetStatus();
    watching = Run(Watch(), {}, Segment::Real);
}

void EventPanel::Hide() {
    if (Busy) return;
    watching.Kill();
    UIBackableView::Hide();
}

bool EventPanel::AndroidBackClick() {
    if (Busy) return false;
    return UIBackableView::AndroidBackClick();
}

Routine EventPanel::Watch() {
    const EventWindow& window = Spec().Window;
    do {
        co_await Seconds(1);
        co_await Until([this] { return !Busy; });
        if (Tabs() && !window.IsOn()) Tabs()->LeaveWhatIsOver();
    } while (Lasts());
    window.Expire();
    Tell("End_Event");
    Hide();
}
