#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"

// A period in which an event is active.
struct EventPeriod {
    DateTime Start, End;
    // The earliest end that was ever announced. Used to distinguish an extended period from the next one.
    DateTime FirstEnd;
    FIELDS(Start, End, FirstEnd)

    // Whether this value is empty, which means that no period is open.
    bool IsEmpty() const { return Start == DateTime(); }
    // Whether both values describe the same period, even if its dates have changed. This is the case if the starts are
    // equal, or if the periods overlap by more than half of the shorter one.
    bool IsSamePeriod(const EventPeriod& other) const;
    bool operator==(const EventPeriod&) const = default;
};

// The currently known dates of an event. Dates from the remote configuration repeat every year.
struct EventSchedule {
    DateTime Start, End;
    int GraceDays = 0;  // days after the end in which the player can still claim rewards and spend tokens
    // If true, `End` is exclusive. Otherwise, the event lasts until the end of that day.
    bool IsEndExclusive = false;

    // Reads the dates from the remote configuration. `startKey` and `endKey` are the names of the values. The event is
    // never active while its end has the default value.
    static EventSchedule FromRemoteConfig(const std::string& startKey, const std::string& endKey, int graceDays);
    // Calculate the dates of an event. Christmas follows the player's event calendar, and the new-hero event follows
    // the hero banner.
    static EventSchedule GetChristmasSchedule();
    static EventSchedule GetNewHeroSchedule();

    bool IsActive() const;
    // Returns the current period. Returns the previous or next period if none is active.
    EventPeriod GetCurrentOrNearestPeriod() const;
    // Returns when a period that ends at `periodEnd` closes. A period stays open during the grace days after its end.
    DateTime GetEndWithGraceDays(DateTime periodEnd) const;
    // Whether the period has begun and its grace days have not passed yet.
    bool IsPeriodOpen(const EventPeriod& period) const;
};
