#pragma once
#include "content/seasonal/EventMode.h"

// Which events are open today, and until when. Days begin at midnight, UTC.
namespace EventModeUtils {

struct Holiday {
    DateTime Start, End;  // its first and its last day
};
// Of a span that comes every year: this year's, or the one that began last year and is still on.
Holiday CurrentHoliday(DateTime active, DateTime expired);

// Between the two days, neither included.
bool CheckNotExpiredDate(DateTime activeDate, DateTime expiredDate);
// Every year from one day to the other, both included; the years of the dates count for nothing. A span may run over
// the end of the year.
bool CheckNotExpiredHolidayDate(DateTime activeDate, DateTime expiredDate);

// He has won the zone that opens it.
bool IsUnlocked(EventModeID event);

// The end of the window that today lies in. Windows begin on these days of the player's own calendar, counted from 1,
// and end at `latest` if not before. Nothing if today lies in none.
std::optional<DateTime> CheckAvailable(const std::vector<int>& daysOfGame, float duration, DateTime firstDayOpenGame,
                                       std::optional<DateTime> latest = {});
// When the event ends that is open now; nothing if it is closed.
std::optional<DateTime> CalculateEventTime(EventModeID event);

// A time that an event is open to the player, until the midnight with which it ends.
struct Window {
    DateTime Start, End;
};
// The window that today lies in, or else the next one. Nothing if there will be none.
std::optional<Window> CurrentOrNext(const EventModeEntity& event);

}  // namespace EventModeUtils
