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

// Returns the same day in another year. Returns 28 February for 29 February if `year` is not a leap year.
DateTime GetDayInYear(DateTime day, int year) {
    bool isLeap = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
    return DateTime(year, day.Month(), day.Month() == 2 && !isLeap ? std::min(day.Day(), 28) : day.Day());
}
}  // namespace

namespace EventModeUtils {

DateTime GetToday() { return UnbiasedTime::UtcNow().Date(); }

Holiday GetCurrentHoliday(DateTime firstDay, DateTime lastDay, DateTime today) {
    int year = today.Year();
    Holiday holiday{GetDayInYear(firstDay, year), GetDayInYear(lastDay, year)};
    if (lastDay.Month() >= firstDay.Month()) return holiday;
    if (today >= holiday.Start) return {holiday.Start, GetDayInYear(lastDay, year + 1)};
    return {GetDayInYear(firstDay, year - 1), holiday.End};
}

bool CheckNotExpiredDate(DateTime startDate, DateTime endDate, DateTime today) {
    return today > startDate.Date() && today < endDate.Date();
}

bool CheckNotExpiredHolidayDate(DateTime firstDay, DateTime lastDay, DateTime today) {
    Holiday holiday = GetCurrentHoliday(firstDay, lastDay, today);
    return today >= holiday.Start && today <= holiday.End;
}

bool IsEventUnlocked(EventModeID event) {
    return Save::User.HasCompletedZone(Base::EventMode[event].ZoneUnlockRequire);
}

std::optional<TimeWindow> CheckAvailable(const std::vector<int>& daysOfGame, float durationInDays,
                                         DateTime firstDayOpenGame, std::optional<DateTime> latestEnd, DateTime today) {
    for (int day : daysOfGame) {
        DateTime start = firstDayOpenGame.Date().AddDays(day - 1);
        DateTime end = firstDayOpenGame.Date().AddDays(float(day - 1) + durationInDays);
        if (latestEnd) end = std::min(end, *latestEnd);
        if (start <= today && today < end) return TimeWindow{start, end};
    }
    return {};
}

std::optional<TimeWindow> FindOpenWindow(EventModeID event, DateTime date) {
    auto* row = Base::EventMode.Find(event);
    if (!row) return {};
    if (!row->IsHoliday) {
        if (!CheckNotExpiredDate(row->ActiveDate, row->ExpiredDate, date)) return {};
        return CheckAvailable(row->DaysOfGame, row->Duration, GetFirstDay(), {}, date);
    }
    if (!CheckNotExpiredHolidayDate(row->ActiveDate, row->ExpiredDate, date)) return {};
    const Holiday holiday = GetCurrentHoliday(row->ActiveDate, row->ExpiredDate, date);
    auto window = CheckAvailable(row->DaysOfGame, row->Duration, GetFirstDay(), holiday.End, date);
    if (window) window->Start = std::max(window->Start, holiday.Start);
    return window;
}

std::optional<DateTime> CalculateEventTime(EventModeID event) {
    const auto window = FindOpenWindow(event, GetToday());
    return window ? std::optional(window->End) : std::nullopt;
}

std::optional<TimeWindow> FindCurrentOrNextWindow(EventModeID event) {
    for (DateTime day = GetToday(), end = day.AddDays(366); day < end; day = day.AddDays(1))
        if (const auto window = FindOpenWindow(event, day)) return window;
    return {};
}

}  // namespace EventModeUtils
