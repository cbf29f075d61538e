#pragma once
#include "content/seasonal/EventMode.h"

// Calculates on which days events are open. Days begin at midnight UTC.
namespace EventModeUtils {

DateTime GetToday();

struct Holiday {
    DateTime Start, End;  // the first and the last day
};
// Returns the current occurrence of a yearly period: this year's, or last year's if it spans the new year and has not
// ended.
Holiday GetCurrentHoliday(DateTime active, DateTime expired, DateTime today = GetToday());

// Whether `today` lies between the two days, both excluded.
bool CheckNotExpiredDate(DateTime activeDate, DateTime expiredDate, DateTime today = GetToday());
// Whether `today` lies in a yearly period, its first and last day included. The years of the dates are ignored, and the
// period can span the new year.
bool CheckNotExpiredHolidayDate(DateTime activeDate, DateTime expiredDate, DateTime today = GetToday());

// Whether the player has completed the zone that unlocks the event.
bool IsUnlocked(EventModeID event);

// A time span in which an event is open to the player. `End` is the first moment after it.
struct Window {
    DateTime Start, End;
};
// Returns the time span that contains `today`, or nullopt. An event opens on the given days of the player's calendar,
// counted from 1, for `duration` days. It closes at `latest` at the latest.
std::optional<Window> CheckAvailable(const std::vector<int>& daysOfGame, float duration, DateTime firstDayOpenGame,
                                     std::optional<DateTime> latest = {}, DateTime today = GetToday());
// Returns the time span that contains the given day, or nullopt if the event is closed then.
std::optional<Window> FindWindow(EventModeID event, DateTime today);
// Returns when the currently open event ends, or nullopt if it is closed.
std::optional<DateTime> CalculateEventTime(EventModeID event);
// Returns the current time span, or else the next one within a year.
std::optional<Window> FindCurrentOrNextWindow(EventModeID event);

}  // namespace EventModeUtils
