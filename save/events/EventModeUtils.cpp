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

Holiday GetCurrentHoliday(DateTime active, DateTime expired, DateTime today) {
    int year = today.Year();
    Holiday holiday{GetDayInYear(active, year), GetDayInYear(expired, year)};
    if (expired.Month() >= active.Month()) return holiday;
    if (today >= holiday.Start) return {holiday.Start, GetDayInYear(expired, year + 1)};
    return {GetDayInYear(active, year - 1), holiday.End};
}

bool CheckNotExpiredDate(DateTime activeDate, DateTime expiredDate, DateTime today) {
    return today > activeDate.Date() && today < expiredDate.Date();
}

bool CheckNotExpiredHolidayDate(DateTime activeDate, DateTime expiredDate, DateTime today) {
    Holiday holiday = GetCurrentHoliday(activeDate, expiredDate, today);
    return today >= holiday.Start && today <= holiday.End;
}

bool IsUnlocked(EventModeID event) { return Save::User.HasCompleted(Base::EventMode[event].ZoneUnlockRequire); }

std::optional<Window> CheckAvailable(const std::vector<int>& daysOfGame, float duration, DateTime firstDayOpenGame,
                                     std::optional<DateTime> latest, DateTime today) {
    for (int day : daysOfGame) {
        DateTime start = firstDayOpenGame.Date().AddDays(day - 1);
        DateTime end = firstDayOpenGame.Date().AddDays(float(day - 1) + duration);
        if (latest) end = std::min(end, *latest);
        if (start <= today && today < end) return Window{start, end};
    }
    return {};
}

std::optional<Window> FindWindow(EventModeID event, DateTime today) {
    auto* row = Base::EventMode.Find(event);
    if (!row) return {};
    if (!row->IsHoliday) {
        if (!CheckNotExpiredDate(row->ActiveDate, row->ExpiredDate, today)) return {};
        return CheckAvailable(row->DaysOfGame, row->Duration, GetFirstDay(), {}, today);
    }
    if (!CheckNotExpiredHolidayDate(row->ActiveDate, row->ExpiredDate, today)) return {};
    const Holiday holiday = GetCurrentHoliday(row->ActiveDate, row->ExpiredDate, today);
    auto window = CheckAvailable(row->DaysOfGame, row->Duration, GetFirstDay(), holiday.End, today);
    if (window) window->Start = std::max(window->Start, holiday.Start);
    return window;
}

std::optional<DateTime> CalculateEventTime(EventModeID event) {
    const auto window = FindWindow(event, GetToday());
    return window ? std::optional(window->End) : std::nullopt;
}

std::optional<Window> FindCurrentOrNextWindow(EventModeID event) {
    for (DateTime day = GetToday(), end = day.AddDays(366); day < end; day = day.AddDays(1))
        if (const auto window = FindWindow(event, day)) return window;
    return {};
}

}  // namespace EventModeUtils
