#pragma once
#include "panels/UIView.h"
#include "ui/events/pattern/EventTabs.h"

// A panel of an event, such as its main screen or its shop. When the event ends, pages that need an active event close,
// and the panel shows another page. Shops and unclaimed rewards remain available for some days, until the event period
// ends. Then the panel closes.
class EventPanel : public UIBackableView, public NeedsEvent {
public:
    // True while an animation is running, such as the spin of a prize wheel. During the animation, the tabs and the
    // back key are disabled, and the end of the event period is postponed.
    HeldFlag Busy;
    // Whether to delay the end of the event period.
    virtual bool ShouldPostponeEventPeriodEnd() const { return bool(Busy); }

    const EventSpec& GetSpec() const { return EventSpec::Get(GetComponent<InEvent>()->Event); }
    // Returns nullptr if the panel has only one page.
    EventTabs* FindTabs() const { return content->FindComponentInChildren<EventTabs>(); }

    void Show() override;
    void Hide() override;
    bool AndroidBackClick() override;

protected:
    void OnWake() override {
        Listen(On::EventPeriodEnding, &EventPanel::PostponePeriodEndIfNeeded);
        Listen(On::EventPeriodEnded, &EventPanel::OnPeriodChanged);
    }

private:
    Routine LeavePagesAfterEventEnd();
    void PostponePeriodEndIfNeeded(EventPeriodEnd& periodEnd);
    void OnPeriodChanged(GameEvent event);
};
