#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"

// A period in which an event is active.
struct EventPeriod {
    DateTime Start, End;
    // The earliest end that was ever announced, so that an extended period is not confused with the next one.
    DateTime FirstEnd;
    FIELDS(Start, End, FirstEnd)

    // Whether this is not a period, but the time between two periods.
    bool IsNone() const { return Start == DateTime(); }
    // Whether both are the same period, possibly with changed dates. They are if they have the same start, or if they
    // overlap by more than half of the shorter one, up to their first announced ends.
    bool IsSameAs(const EventPeriod& other) const;
    bool operator==(const EventPeriod&) const = default;
};

// The dates of an event, as they are currently known. If the remote configuration contains them, their years are
// ignored.
struct EventSchedule {
    DateTime Start, End;
    int GraceDays = 0;  // days after the end on which rewards can still be claimed and tokens spent
    // If true, `End` is the first moment after the event. Otherwise the event lasts until the end of that day.
    bool EndsAtMidnight = false;

    // Reads the dates from two values of the remote configuration. The event is never active while these have their
    // default values.
    static EventSchedule FromRemoteConfig(const std::string& start, const std::string& end, int graceDays);
    // Schedules that are calculated: Christmas follows the player's event calendar, and the new-hero event follows the
    // hero banner.
    static EventSchedule GetChristmas();
    static EventSchedule GetNewHero();

    bool IsActive() const;
    // Returns the current period, or else the previous or next one.
    EventPeriod GetNearestPeriod() const;
    // Returns when a period with this end closes, after its days of grace.
    DateTime GetClosingTime(DateTime end) const;
    // Whether the period has begun and its days of grace have not ended.
    bool IsOpen(const EventPeriod& period) const;
};
