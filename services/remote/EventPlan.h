#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Markup.h"
#include "framework/Settings.h"

// The periods in which an event is open, which repeat every year.
struct EventPlan {
    struct Period {
        DateTime First, Last;  // first and last day, both included

        int GetDayCount() const { return MidnightsBetween(First, Last) + 1; }
    };

    // Names of the remote configuration settings that contain the start and end of the current period.
    std::string StartSettingName, EndSettingName;
    std::vector<Period> Periods;  // sorted by date; the year has no meaning

    // Parses the names of both settings, followed by the first and last day of each period as month and day. For
    // example, "wheel_start wheel_end 10-25..11-05" means October 25 to November 5. Returns nullopt if the text is
    // invalid.
    static std::optional<EventPlan> Parse(const std::string& planText);

    // Returns the period in which the event is open at the moment. If the event is closed, returns the next period. The
    // event's shops stay open for one day after each period, so this day counts, too.
    Period GetOpenOrNextPeriod(DateTime now) const;
    // Whether two periods overlap. The last period of a year is followed by the first one of the next year.
    bool HasOverlappingPeriods() const;
};
