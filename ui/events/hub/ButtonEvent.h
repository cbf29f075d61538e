#pragma once
#include "ui/events/pattern/EventPart.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

// A button of the Battle tab that opens an event. Shows the remaining time, and disappears when the event is over.
class ButtonEvent : public UIBaseButtonMainMenu, public NeedsEvent {
public:
    // Whether the button stays visible after the last battle, as long as the event's shop is open.
    bool staysForShops = true;
    FIELDS_AFTER(UIBaseButtonMainMenu, staysForShops)

    void OnClicked() override;

protected:
    virtual void Open() { UIBaseButtonMainMenu::OnClicked(); }
    const EventSpec& GetSpec() const { return EventSpec::Get(GetComponent<InEvent>()->Event); }
    bool IsEnable() const override;
    std::optional<TimeSpan> GetRemainingTime() const override { return GetSpec().Window.GetTimeLeft(); }
    std::string FormatRemainingTime(TimeSpan remainingTime) const override;
};
