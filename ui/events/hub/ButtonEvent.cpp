#include "ui/events/hub/ButtonEvent.h"

#include "content/seasonal/EventMode.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"
#include "save/events/EventModeUtils.h"

COMPONENT(ButtonEvent, UIBaseButtonMainMenu);

void ButtonEvent::OnClicked() {
    if (IsEnable()) Open();
    else ShowToast("End_Event");
}

bool ButtonEvent::IsEnable() const {
    // Both enumerations have the same numbers. The calendar does not contain all events.
    const auto eventInCalendar = EventModeID(GetComponent<InEvent>()->Event);
    const bool isLocked = Base::EventMode.Find(eventInCalendar) && !EventModeUtils::IsEventUnlocked(eventInCalendar);
    if (isLocked) return false;
    const EventTimeWindow& window = GetSpec().Window;
    return staysForShops ? window.IsInSeason() : window.IsActive();
}

std::string ButtonEvent::FormatRemainingTime(TimeSpan remainingTime) const {
    return GetSpec().Window.IsActive() ? MathExtension::Show(remainingTime) : Tr("End_Event");
}
