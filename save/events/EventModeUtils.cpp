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
}  // namespace

namespace EventModeUtils {

DateTime GetToday() { return UnbiasedTime::UtcNow().Date(); }

bool CheckNotExpiredDate(DateTime startDate, DateTime endDate, DateTime today) {
    return today > startDate.Date() && today < endDate.Date();
}

bool IsEventUnlocked(EventModeID event) {
    return Save::User.HasCompletedZone(Base::EventMode[event].ZoneUnlockRequire);
}

std::optional<TimeWindow> CheckAvailable(const std::vector<int>& daysOfGame, float durationInDays,
                                         DateTime firstDayOpenGame, std::optional<DateTime> latestEnd, DateTime today) {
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
    if (!tableRow->IsHoliday) {
        const bool isBetweenDates = CheckNotExpiredDate(tableRow->ActiveDate, tableRow->ExpiredDate, date);
        if (!isBetweenDates) return {};
        return CheckAvailable(tableRow->DaysOfGame, tableRow->Duration, GetFirstDay(), /*latestEnd=*/{}, date);
    }
    const Holiday holiday = MoveHolidayToCurrentYear(tableRow->ActiveDate, tableRow->ExpiredDate, date);
    if (date < holiday.Start) return {};
    // The event closes when the last day of the holiday begins.
    const DateTime latestEnd = holiday.End;
    std::optional<TimeWindow> window =
        CheckAvailable(tableRow->DaysOfGame, tableRow->Duration, GetFirstDay(), latestEnd, date);
    if (window) window->Start = std::max(window->Start, holiday.Start);
    return window;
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
