// Calculates when an event is open. Each player has a calendar, which starts on the first day of playing. An event
// opens on certain days of this calendar and stays open for some days. For example, an event with the days 1 and 15 and
// a duration of 7 is open during the player's first and third week.
//
// In addition, the table limits the event to the days between ActiveDate and ExpiredDate:
//
//                            | opens on                 | closes at the start of
//     a holiday, every year  | ActiveDate               | ExpiredDate
//     any other event        | the day after ActiveDate | ExpiredDate
#include "save/events/EventModeUtils.h"

#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace EventModeUtils {

namespace {
// Returns the first day of the player's event calendar. If a wrong clock has put that day into the future, returns
// today.
DateTime GetFirstDayOfCalendar() {
    return std::min(DateTime::FromUnixTime(Save::General.FirstDayOpenGame), UnbiasedTime::UtcNow()).Date();
}

// Returns the days between two dates, which are both excluded.
TimeWindow GetDaysBetween(DateTime startDate, DateTime endDate) {
    return {.Start = startDate.Date().AddDays(1), .End = endDate.Date()};
}

// Returns the days to which the table limits the event. The last day is excluded. For a holiday, returns its dates in
// the year of `date`.
TimeWindow GetAllowedDays(const EventModeEntity& event, DateTime date) {
    if (event.IsHoliday) {
        const Holiday holiday = MoveHolidayToCurrentYear(event.ActiveDate, event.ExpiredDate, date);
        return {.Start = holiday.Start, .End = holiday.End};
    }
    return GetDaysBetween(event.ActiveDate, event.ExpiredDate);
}
}  // namespace

DateTime GetToday() { return UnbiasedTime::UtcNow().Date(); }

bool IsBetweenDates(DateTime startDate, DateTime endDate, DateTime today) {
    const TimeWindow days = GetDaysBetween(startDate, endDate);
    return days.Start <= today && today < days.End;
}

bool IsEventUnlocked(EventModeID event) {
    return Save::User.HasCompletedZone(Base::EventMode[event].ZoneUnlockRequire);
}

std::optional<TimeWindow> FindWindowInCalendar(const std::vector<int>& daysOfGame, float durationInDays,
                                               DateTime firstDayOpenGame, std::optional<DateTime> latestEnd,
                                               DateTime today) {
    const DateTime firstDay = firstDayOpenGame.Date();
    for (int dayOfGame : daysOfGame) {
        const int daysUntilStart = dayOfGame - 1;  // the first day is day 1
        const DateTime start = firstDay.AddDays(daysUntilStart);
        const DateTime fullEnd = firstDay.AddDays(float(daysUntilStart) + durationInDays);
        const DateTime end = latestEnd ? std::min(fullEnd, *latestEnd) : fullEnd;
        if (start <= today && today < end) return TimeWindow{.Start = start, .End = end};
    }
    return {};
}

std::optional<TimeWindow> FindOpenWindow(EventModeID event, DateTime date) {
    const EventModeEntity* tableRow = Base::EventMode.Find(event);
    if (!tableRow) return {};
    const TimeWindow allowedDays = GetAllowedDays(*tableRow, date);
    if (date < allowedDays.Start) return {};
    std::optional<TimeWindow> window =
        FindWindowInCalendar(tableRow->DaysOfGame, tableRow->Duration, GetFirstDayOfCalendar(), allowedDays.End, date);
    if (window) window->Start = std::max(window->Start, allowedDays.Start);
    return window;
}

std::optional<DateTime> FindClosingTime(EventModeID event) {
    const std::optional<TimeWindow> openWindow = FindOpenWindow(event, GetToday());
    if (!openWindow) return {};
    return openWindow->End;
}

// Tries each day of the next year. This is fast enough, and needs no second version of the rules above.
std::optional<TimeWindow> FindCurrentOrNextWindow(EventModeID event) {
    constexpr int searchedDays = 366;
    const DateTime today = GetToday();
    for (int daysFromToday = 0; daysFromToday < searchedDays; daysFromToday++) {
        const std::optional<TimeWindow> window = FindOpenWindow(event, today.AddDays(daysFromToday));
        if (window) return window;
    }
    return {};
}

}  // namespace EventModeUtils
