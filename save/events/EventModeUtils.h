#pragma once
#include "content/seasonal/EventMode.h"

// Which events are open on a day, and until when. Days begin at midnight, UTC.
namespace EventModeUtils {

DateTime GetToday();

struct Holiday {
    DateTime Start, End;  // its first and its last day
};
// Of a span that comes every year: this year's, or the one that began last year and is still on.
Holiday GetCurrentHoliday(DateTime active, DateTime expired, DateTime today = GetToday());

// Between the two days, neither included.
bool CheckNotExpiredDate(DateTime activeDate, DateTime expiredDate, DateTime today = GetToday());
// Every year from one day to the other, both included; the years of the dates count for nothing. A span may run over
// the end of the year.
bool CheckNotExpiredHolidayDate(DateTime activeDate, DateTime expiredDate, DateTime today = GetToday());

// He has won the zone that opens it.
bool IsUnlocked(EventModeID event);

// A time that an event is open to the player. Its end is the first moment that is no longer part of it.
struct Window {
    DateTime Start, End;
};
// The window that today lies in. Windows begin on these days of the player's own calendar, counted from 1, and end at
// `latest` if not before. Nothing if today lies in none.
std::optional<Window> CheckAvailable(const std::vector<int>& daysOfGame, float duration, DateTime firstDayOpenGame,
                                     std::optional<DateTime> latest = {}, DateTime today = GetToday());
// The window in which that day lies; nothing if the event is closed then.
std::optional<Window> FindWindow(EventModeID event, DateTime today);
// When the event ends that is open now; nothing if it is closed.
std::optional<DateTime> CalculateEventTime(EventModeID event);
// The window that is open now, or else the next one within a year.
std::optional<Window> FindCurrentOrNextWindow(EventModeID event);

}  // namespace EventModeUtils
