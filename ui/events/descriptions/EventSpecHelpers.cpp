/*
 * Creates a window whose end follows the event calendar.
 */
#include "ui/events/descriptions/EventSpecHelpers.h"

#include "save/events/EventModeUtils.h"

EventTimeWindow EventSpecHelpers::MakeRepeatingTimeWindow(EventModeID event, DateTime& endTimeToUpdate) {
    // Holds a reference to `endTimeToUpdate`, which must outlive the window. Each call overwrites
    // it.
    auto getEndTime = [event, &endTimeToUpdate] {
        const DateTime tomorrow = EventModeUtils::GetToday().AddDays(1);
        endTimeToUpdate = EventModeUtils::CalculateEventTime(event).value_or(tomorrow);
        return endTimeToUpdate;
    };
    return {.GetEndTime = getEndTime, .IsAlwaysActive = true};
}
