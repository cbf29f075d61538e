// Calculates when an event is open. An event opens on certain days of the player's own calendar, which starts on the
// first day of playing. Holiday events also require that the date is within the holiday.
#include "save/events/EventModeUtils.h"

#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
// Returns the first day of the player's event calendar. If a wrong clock has put that day into the future, returns
// today.
DateTime GetFirstDay() {
    return std::min(DateTime::FromUnixTime(Save::General.FirstDayOpenGame), UnbiasedTime::UtcNow()).Date();
}

bool IsLeapYear(int year) { return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0); }

// Returns the same day in another year. Returns 28 February for 29 February if `year` is not a leap year.
DateTime GetDayInYear(DateTime day, int year) {
    const bool isLeapDay = day.Month() == 2 && day.Day() == 29;
    const int dayOfMonth = isLeapDay && !IsLeapYear(year) ? 28 : day.Day();
    return DateTime(year, day.Month(), dayOfMonth);
}

// Returns the time span that starts on a day of the player's event calendar.
EventModeUtils::TimeWindow GetWindow(int dayOfGame, float durationInDays, DateTime firstDay,
                                     std::optional<DateTime> latestEnd) {
    const int daysUntilStart = dayOfGame - 1;  // the first day is day 1
    const DateTime end = firstDay.AddDays(float(daysUntilStart) + durationInDays);
    return {.Start = firstDay.AddDays(daysUntilStart), .End = latestEnd ? std::min(end, *latestEnd) : end};
}

std::optional<EventModeUtils::TimeWindow> FindHolidayWindow(const EventModeEntity& event, DateTime date) {
    using namespace EventModeUtils;
    if (!CheckNotExpiredHolidayDate(event.ActiveDate, event.ExpiredDate, date)) return {};
    const Holiday holiday = MoveHolidayToCurrentYear(event.ActiveDate, event.ExpiredDate, date);
    std::optional<TimeWindow> window =
        CheckAvailable(event.DaysOfGame, event.Duration, GetFirstDay(), holiday.End, date);
    if (window) window->Start = std::max(window->Start, holiday.Start);
    return window;
}
}  // namespace

namespace EventModeUtils {

DateTime GetToday() { return UnbiasedTime::UtcNow().Date(); }

Holiday MoveHolidayToCurrentYear(DateTime firstDay, DateTime lastDay, DateTime today) {
    const int year = today.Year();
    const DateTime startThisYear = GetDayInYear(firstDay, year);
    const DateTime endThisYear = GetDayInYear(lastDay, year);
    const bool includesNewYear = lastDay.Month() < firstDay.Month();
    if (!includesNewYear) return {.Start = startThisYear, .End = endThisYear};
    const bool hasStartedThisYear = today >= startThisYear;
    if (hasStartedThisYear) return {.Start = startThisYear, .End = GetDayInYear(lastDay, year + 1)};
    return {.Start = GetDayInYear(firstDay, year - 1), .End = endThisYear};
}

bool CheckNotExpiredDate(DateTime startDate, DateTime endDate, DateTime today) {
    return today > startDate.Date() && today < endDate.Date();
}

bool CheckNotExpiredHolidayDate(DateTime firstDay, DateTime lastDay, DateTime today) {
    const Holiday holiday = MoveHolidayToCurrentYear(firstDay, lastDay, today);
    return today >= holiday.Start && today <= holiday.End;
}

bool IsEventUnlocked(EventModeID event) {
    return Save::User.HasCompletedZone(Base::EventMode[event].ZoneUnlockRequire);
}

std::optional<TimeWindow> CheckAvailable(const std::vector<int>& daysOfGame, float durationInDays,
                                         DateTime firstDayOpenGame, std::optional<DateTime> latestEnd, DateTime today) {
    for (int dayOfGame : daysOfGame) {
        const TimeWindow window = GetWindow(dayOfGame, durationInDays, firstDayOpenGame.Date(), latestEnd);
        const bool containsToday = window.Start <= today && today < window.End;
        if (containsToday) return window;
    }
    return {};
}

std::optional<TimeWindow> FindOpenWindow(EventModeID event, DateTime date) {
    const EventModeEntity* tableRow = Base::EventMode.Find(event);
    if (!tableRow) return {};
    if (tableRow->IsHoliday) return FindHolidayWindow(*tableRow, date);
    if (!CheckNotExpiredDate(tableRow->ActiveDate, tableRow->ExpiredDate, date)) return {};
    return CheckAvailable(tableRow->DaysOfGame, tableRow->Duration, GetFirstDay(), /*latestEnd=*/{}, date);
}

std::optional<DateTime> CalculateEventTime(EventModeID event) {
    const std::optional<TimeWindow> openWindow = FindOpenWindow(event, GetToday());
    if (!openWindow) return {};
    return openWindow->End;
}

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
