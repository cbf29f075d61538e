#include "save/events/EventModeUtils.h"

#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
DateTime Today() { return UnbiasedTime::UtcNow().Date(); }

// A day of another year; 29 February is the last day of that month where there is none.
DateTime InYear(DateTime day, int year) {
    bool isLeap = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
    return DateTime(year, day.Month(), day.Month() == 2 && !isLeap ? std::min(day.Day(), 28) : day.Day());
}
}  // namespace

namespace EventModeUtils {

Holiday CurrentHoliday(DateTime active, DateTime expired) {
    int year = Today().Year();
    Holiday span{InYear(active, year), InYear(expired, year)};
    if (expired.Month() >= active.Month()) return span;
    if (Today() >= span.Start) return {span.Start, InYear(expired, year + 1)};
    return {InYear(active, year - 1), span.End};
}

DateTime NextTime(DateTime day) {
    DateTime thisYear = InYear(day, Today().Year());
    return thisYear > Today() ? thisYear : InYear(day, Today().Year() + 1);
}

bool CheckNotExpiredDate(DateTime activeDate, DateTime expiredDate) {
    return Today() > activeDate.Date() && Today() < expiredDate.Date();
}

bool CheckNotExpiredHolidayDate(DateTime activeDate, DateTime expiredDate) {
    Holiday span = CurrentHoliday(activeDate, expiredDate);
    return span.Start <= Today() && Today() <= span.End;
}

bool IsUnlocked(EventModeID event) { return Save::User.HasCompleted(Base::EventMode[event].ZoneUnlockRequire); }

std::optional<DateTime> CheckAvailable(const std::vector<int>& daysOfGame, float duration, DateTime firstDayOpenGame,
                                       std::optional<DateTime> latest) {
    for (int day : daysOfGame) {
        DateTime start = firstDayOpenGame.Date().AddDays(day - 1);
        DateTime end = firstDayOpenGame.Date().AddDays(float(day - 1) + duration);
        if (latest) end = std::min(end, *latest);
        if (start <= Today() && Today() < end) return end;
    }
    return {};
}

std::optional<DateTime> CalculateEventTime(EventModeID event) {
    auto* row = Base::EventMode.Find(event);
    if (!row) return {};
    // Where it was noted by a clock that was ahead, it is today.
    DateTime firstDay = std::min(DateTime::FromUnixTime(Save::General.FirstDayOpenGame), UnbiasedTime::UtcNow());
    if (!row->IsHoliday) {
        if (!CheckNotExpiredDate(row->ActiveDate, row->ExpiredDate)) return {};
        return CheckAvailable(row->DaysOfGame, row->Duration, firstDay);
    }
    if (!CheckNotExpiredHolidayDate(row->ActiveDate, row->ExpiredDate)) return {};
    return CheckAvailable(row->DaysOfGame, row->Duration, firstDay,
                          CurrentHoliday(row->ActiveDate, row->ExpiredDate).End);
}

}  // namespace EventModeUtils
