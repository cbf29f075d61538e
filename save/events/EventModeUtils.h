#pragma once
#include "content/seasonal/EventMode.h"

// Calculates on which days events are open. Days begin at midnight UTC.
namespace EventModeUtils {

DateTime GetToday();

// A time span in which an event is open to the player. `End` is exclusive.
struct TimeWindow {
    DateTime Start, End;
    bool Contains(DateTime time) const { return Start <= time && time < End; }
};
// Returns the days between two dates, which are both excluded.
inline TimeWindow GetDaysBetween(DateTime startDate, DateTime endDate) {
    return {.Start = startDate.Date().AddDays(1), .End = endDate.Date()};
}
inline bool CheckNotExpiredDate(DateTime startDate, DateTime endDate, DateTime today = GetToday()) {
    return GetDaysBetween(startDate, endDate).Contains(today);
}

struct Holiday {
    DateTime Start, End;  // first and last day of the holiday
};
// Returns the dates of a yearly holiday for the current year. If the holiday includes the new year, its start or end is
// in another year.
Holiday MoveHolidayToCurrentYear(DateTime firstDay, DateTime lastDay, DateTime today = GetToday());

// Whether `today` is in a yearly holiday, including its first and last day. The years of the dates are ignored. The
// holiday can span the new year.
bool IsInHoliday(DateTime firstDay, DateTime lastDay, DateTime today = GetToday());
inline bool CheckNotExpiredHolidayDate(DateTime firstDay, DateTime lastDay, DateTime today = GetToday()) {
    return IsInHoliday(firstDay, lastDay, today);
}

// Whether the player has completed the zone that unlocks the event.
bool IsEventUnlocked(EventModeID event);

// Returns the time span of the event that contains `date`, or nullopt if the event is closed on that day. The event
// opens on each of the `daysOfGame`, where day 1 is `firstDay`, and stays open for `durationInDays` days.
std::optional<TimeWindow> FindWindowInCalendar(DateTime firstDay, const std::vector<int>& daysOfGame,
                                               float durationInDays, DateTime date);
// Does the same, but the event closes no later than at `latestEnd`.
inline std::optional<TimeWindow> CheckAvailable(const std::vector<int>& daysOfGame, float durationInDays,
                                                DateTime firstDayOpenGame, std::optional<DateTime> latestEnd = {},
                                                DateTime today = GetToday()) {
    auto window = FindWindowInCalendar(firstDayOpenGame, daysOfGame, durationInDays, today);
    if (window && latestEnd) window->End = std::min(window->End, *latestEnd);
    return window && window->Contains(today) ? window : std::nullopt;
}
// Returns the time span of the event that contains the given day, or nullopt if the event is closed on that day.
std::optional<TimeWindow> FindOpenWindow(EventModeID event, DateTime date);
// Returns when the event closes, or nullopt if it is not open.
std::optional<DateTime> FindClosingTime(EventModeID event);
inline std::optional<DateTime> CalculateEventTime(EventModeID event) { return FindClosingTime(event); }
// Returns the event's current time span, or the next one if the event is closed. Returns nullopt if it does not open
// within a year.
std::optional<TimeWindow> FindCurrentOrNextWindow(EventModeID event);

}  // namespace EventModeUtils
