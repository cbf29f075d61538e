#pragma once
#include "content/seasonal/EventMode.h"

// Calculates on which days events are open. Days begin at midnight UTC.
namespace EventModeUtils {

DateTime GetToday();

struct Holiday {
    DateTime Start, End;  // first and last day of the holiday
};
// Returns the dates of a yearly holiday for the current year. If the holiday includes the new year, its start or end is
// in another year.
Holiday GetCurrentHoliday(DateTime active, DateTime expired, DateTime today = GetToday());

// Whether `today` is after `activeDate` and before `expiredDate`. Both dates are excluded.
bool CheckNotExpiredDate(DateTime activeDate, DateTime expiredDate, DateTime today = GetToday());
// Whether `today` is in a yearly holiday, including its first and last day. The years of the dates are ignored. The
// holiday can span the new year.
bool CheckNotExpiredHolidayDate(DateTime activeDate, DateTime expiredDate, DateTime today = GetToday());

// Whether the player has completed the zone that unlocks the event.
bool IsUnlocked(EventModeID event);

// A time span in which an event is open to the player. `End` is exclusive.
struct Window {
    DateTime Start, End;
};
// Returns the time span that contains `today`, or nullopt if there is none.
// Time spans start on the given days of the player's calendar, counted from 1. They last `duration` days, but end no
// later than `latest`.
std::optional<Window> CheckAvailable(const std::vector<int>& daysOfGame, float duration, DateTime firstDayOpenGame,
                                     std::optional<DateTime> latest = {}, DateTime today = GetToday());
// Returns the time span of the event that contains the given day, or nullopt if the event is closed on that day.
std::optional<Window> FindWindow(EventModeID event, DateTime today);
// Returns when the event closes, or nullopt if it is not open.
std::optional<DateTime> CalculateEventTime(EventModeID event);
// Returns the event's current time span, or the next one if the event is closed. Returns nullopt if it does not open
// within a year.
std::optional<Window> FindCurrentOrNextWindow(EventModeID event);

}  // namespace EventModeUtils
