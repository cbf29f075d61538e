#include "save/events/EventModeUtils.h"

#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
// Of the player's own calendar. Where it was noted by a clock that was ahead, it is today.
DateTime FirstDay() {
    return std::min(DateTime::FromUnixTime(Save::General.FirstDayOpenGame), UnbiasedTime::UtcNow()).Date();
}

// A day of another year; 29 February is the last day of that month where there is none.
DateTime InYear(DateTime day, int year) {
    bool isLeap = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
    return DateTime(year, day.Month(), day.Month() == 2 && !isLeap ? std::min(day.Day(), 28) : day.Day());
}
}  // namespace

namespace EventModeUtils {

DateTime GetToday() { return UnbiasedTime::UtcNow().Date(); }

Holiday GetCurrentHoliday(DateTime active, DateTime expired, DateTime today) {
    int year = today.Year();
    Holiday span{InYear(active, year), InYear(expired, year)};
    if (expired.Month() >= active.Month()) return span;
    if (today >= span.Start) return {span.Start, InYear(expired, year + 1)};
    return {InYear(active, year - 1), span.End};
}

bool CheckNotExpiredDate(DateTime activeDate, DateTime expiredDate, DateTime today) {
    return today > activeDate.Date() && today < expiredDate.Date();
}

bool CheckNotExpiredHolidayDate(DateTime activeDate, DateTime expiredDate, DateTime today) {
    Holiday span = GetCurrentHoliday(activeDate, expiredDate, today);
    return today >= span.Start && today <= span.End;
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
        return CheckAvailable(row->DaysOfGame, row->Duration, FirstDay(), {}, today);
    }
    if (!CheckNotExpiredHolidayDate(row->ActiveDate, row->ExpiredDate, today)) return {};
    const Holiday holiday = GetCurrentHoliday(row->ActiveDate, row->ExpiredDate, today);
    auto window = CheckAvailable(row->DaysOfGame, row->Duration, FirstDay(), holiday.End, today);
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
