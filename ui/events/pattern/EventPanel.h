#pragma once
#include "panels/UIView.h"
#include "ui/events/pattern/EventTabs.h"

// A panel of an event: its main screen, or its season with pass, missions and shops. On the event's days of grace it
// leaves the pages that are over; when its turn ends, it closes.
class EventPanel : public UIBackableView, public NeedsEvent {
public:
    // While it is held, as during a draw, neither the tabs, the back key nor the event's end do anything.
    HeldFlag Busy;
    // His event does not end while this holds.
    virtual bool ShouldDelayEnd() const { return bool(Busy); }

    const EventSpec& GetSpec() const { return EventSpec::Get(Get<InEvent>()->Event); }
    // Nothing for a panel of one page.
    EventTabs* FindTabs() const { return content->FindInChildren<EventTabs>(); }

    void Show() override;
    void Hide() override;
    bool AndroidBackClick() override;

protected:
    void OnWake() override {
        Listen(On::EventPeriodEnding, &EventPanel::OnPeriodEnding);
        Listen(On::EventPeriodChanged, &EventPanel::OnPeriodChanged);
    }

private:
    Routine LeaveEndedPages();
    void OnPeriodEnding(EventPeriodEnd& end);
    void OnPeriodChanged(GameEvent event);
};
