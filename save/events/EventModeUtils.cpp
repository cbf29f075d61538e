#include "save/events/EventModeUtils.h"

#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
DateTime Today() { return UnbiasedTime::UtcNow().Date(); }

// Of the player's own calendar. Where it was noted by a clock that was ahead, it is today.
DateTime FirstDay() {
    return std::min(DateTime::FromUnixTime(Save::General.FirstDayOpenGame), UnbiasedTime::UtcNow()).Date();
}

// A day of another year; 29 February is the last day of that month where there is none.
DateTime InYear(DateTime day, int year) {
    bool isLeap = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
    return DateTime(year, day.Month(), day.Month() == 2 && !isLeap ? std::min(day.Day(), 28) : day.Day());
}

EventModeUtils::Holiday HolidayAt(DateTime today, DateTime active, DateTime expired) {
    int year = today.Year();
    EventModeUtils::Holiday span{InYear(active, year), InYear(expired, year)};
    if (expired.Month() >= active.Month()) return span;
    if (today >= span.Start) return {span.Start, InYear(expired, year + 1)};
    return {InYear(active, year - 1), span.End};
}
}  // namespace

namespace EventModeUtils {

Holiday CurrentHoliday(DateTime active, DateTime expired) { return HolidayAt(Today(), active, expired); }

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
    if (!row->IsHoliday) {
        if (!CheckNotExpiredDate(row->ActiveDate, row->ExpiredDate)) return {};
        return CheckAvailable(row->DaysOfGame, row->Duration, FirstDay());
    }
    if (!CheckNotExpiredHolidayDate(row->ActiveDate, row->ExpiredDate)) return {};
    return CheckAvailable(row->DaysOfGame, row->Duration, FirstDay(),
                          CurrentHoliday(row->ActiveDate, row->ExpiredDate).End);
}

std::optional<Window> CurrentOrNext(const EventModeEntity& event) {
    std::optional<Window> next;
    for (int year : {0, 1}) {
        Holiday days{event.ActiveDate.AddDays(1), event.ExpiredDate};
        if (event.IsHoliday) days = HolidayAt(Today().AddDays(365 * year), event.ActiveDate, event.ExpiredDate);
        for (int day : event.DaysOfGame) {
            DateTime start = FirstDay().AddDays(day - 1);
            Window window{std::max(start, days.Start), std::min(start.AddDays(event.Duration), days.End)};
            if (window.Start >= window.End || window.End <= Today()) continue;
            if (!next || window.Start < next->Start) next = window;
        }
    }
    return next;
}

}  // namespace EventModeUtils
