#pragma once
#include "panels/UIView.h"
#include "ui/events/pattern/EventTabs.h"

// A panel of an event: its main screen, or its season with pass, missions and shops. When the event ends under it, it
// leaves the pages that are over; when the season does, it closes.
class EventPanel : public UIBackableView {
public:
    // While it is held, as during a draw, neither the tabs, the back key nor the event's end do anything.
    Reasons Busy;

    const EventSpec& Spec() const { return EventSpec::Of(Get<InEvent>()->Event); }
    // Nothing for a panel of one page.
    EventTabs* Tabs() const { return content->GetBelow<EventTabs>(); }

    void Show() override;
    void Hide() override;
    bool AndroidBackClick() override;

protected:
    // Once this no longer holds, the event's record is emptied and the panel closes.
    virtual bool Lasts() const { return Spec().Window.IsInSeason(); }

private:
    Routine Watch();

    RoutineHandle watching;
};
