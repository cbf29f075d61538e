#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"

// One time that an event is on.
struct EventPeriod {
    DateTime Start, End;
    DateTime FirstEnd;  // the earliest one that was told of it: else a prolonged turn would take in the next one
    FIELDS(Start, End, FirstEnd)

    // The time between two turns.
    bool IsNone() const { return Start == DateTime(); }
    // The same one by other dates, as it was prolonged, cut short or put off a little: until their first ends they have
    // more than half of the shorter one in common. Else one follows the other.
    bool IsSameAs(const EventPeriod& other) const;
    bool operator==(const EventPeriod&) const = default;
};

// When an event is on, by the dates as they are known now. Where the game's operator gives them, only their months and
// days count.
struct EventSchedule {
    DateTime Start, End;
    int GraceDays = 0;  // after its last one, on which what it brought can still be claimed and spent
    // Its end is the first moment that is no longer part of it; else its last day is whole.
    bool EndsAtMidnight = false;

    // As the operator announces it under these names of the remote configuration. It is never on before he has done so.
    static EventSchedule FromRemoteConfig(const std::string& start, const std::string& end, int graceDays);
    // Those of the game's own calendar, and of the banner, where one turn follows the other.
    static EventSchedule GetChristmas();
    static EventSchedule GetNewHero();

    bool IsActive() const;
    // The turn that is meant: the one that is on, or else the last or the next one.
    EventPeriod GetNearestPeriod() const;
    // When a turn with that end closes, after its days of grace.
    DateTime GetClosingTime(DateTime end) const;
    // That turn has begun, and its days of grace are not over.
    bool IsOpen(const EventPeriod& period) const;
};
