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

// Returns the days between ActiveDate and ExpiredDate, as described above. For a holiday, returns its dates in the year
// of `date`.
TimeWindow GetAllowedDays(const EventModeEntity& event, DateTime date) {
    if (event.IsHoliday) {
        const Holiday holiday = MoveHolidayToCurrentYear(event.ActiveDate, event.ExpiredDate, date);
        return {.Start = holiday.Start, .End = holiday.End};
    }
    return GetDaysBetween(event.ActiveDate, event.ExpiredDate);
}
}  // namespace

DateTime GetToday() { return UnbiasedTime::UtcNow().Date(); }

bool IsEventUnlocked(EventModeID event) {
    return Save::User.HasCompletedZone(Base::EventMode[event].ZoneUnlockRequire);
}

std::optional<TimeWindow> FindWindowInCalendar(DateTime firstDay, const std::vector<int>& daysOfGame,
                                               float durationInDays, DateTime date) {
    const DateTime calendarStart = firstDay.Date();
    for (int dayOfGame : daysOfGame) {
        const int daysUntilStart = dayOfGame - 1;  // the first day is day 1
        const TimeWindow window{.Start = calendarStart.AddDays(daysUntilStart),
                                .End = calendarStart.AddDays(float(daysUntilStart) + durationInDays)};
        if (window.Contains(date)) return window;
    }
    return std::nullopt;
}

std::optional<TimeWindow> FindOpenWindow(EventModeID event, DateTime date) {
    const EventModeEntity* tableRow = Base::EventMode.Find(event);
    if (!tableRow) return std::nullopt;
    const TimeWindow allowedDays = GetAllowedDays(*tableRow, date);
    const std::optional<TimeWindow> calendarWindow =
        FindWindowInCalendar(GetFirstDayOfCalendar(), tableRow->DaysOfGame, tableRow->Duration, date);
    if (!calendarWindow || !allowedDays.Contains(date)) return std::nullopt;
    return TimeWindow{.Start = std::max(calendarWindow->Start, allowedDays.Start),
                      .End = std::min(calendarWindow->End, allowedDays.End)};
}

std::optional<DateTime> FindClosingTime(EventModeID event) {
    const std::optional<TimeWindow> openWindow = FindOpenWindow(event, GetToday());
    return openWindow ? std::optional(openWindow->End) : std::nullopt;
}

// Tries each day of the next year. This is fast enough, and needs no second version of the rules above.
std::optional<TimeWindow> FindCurrentOrNextWindow(EventModeID event) {
    constexpr int searchedDays = 366;
    const DateTime today = GetToday();
    for (int daysFromToday = 0; daysFromToday < searchedDays; daysFromToday++) {
        const std::optional<TimeWindow> window = FindOpenWindow(event, today.AddDays(daysFromToday));
        if (window) return window;
    }
    return std::nullopt;
}

}  // namespace EventModeUtils
