#include "save/events/EventSchedule.h"

#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"
#include "save/events/EventModeUtils.h"

using EventModeUtils::CheckNotExpiredHolidayDate, EventModeUtils::GetCurrentHoliday, EventModeUtils::Holiday;

namespace {
const RemoteConfigSave& remote = Save::RemoteConfig;
}

bool EventPeriod::IsSameAs(const EventPeriod& other) const {
    const TimeSpan overlap = std::min(FirstEnd, other.FirstEnd) - std::max(Start, other.Start);
    return Start == other.Start || overlap * 2 > std::min(FirstEnd - Start, other.FirstEnd - other.Start);
}

EventSchedule EventSchedule::FromRemoteConfig(const std::string& start, const std::string& end, int graceDays) {
    // If the end still has its default value, no dates were announced.
    static const RemoteConfigSave defaultConfig;
    const EventSchedule inactive{.GraceDays = graceDays, .EndsAtMidnight = true};
    if (remote.GetTime(end) == defaultConfig.GetTime(end)) return inactive;
    return {remote.GetTime(start), remote.GetTime(end), graceDays};
}

EventSchedule EventSchedule::GetChristmas() {
    const auto [start, end] =
        EventModeUtils::FindCurrentOrNextWindow(EventModeID::Christmas).value_or(EventModeUtils::Window());
    return {.Start = start, .End = end, .EndsAtMidnight = true};
}

EventSchedule EventSchedule::GetNewHero() {
    return {.Start = remote.LastDateTimeHeroBannerS(), .End = remote.NextDateTimeHeroBannerS(), .EndsAtMidnight = true};
}

bool EventSchedule::IsActive() const {
    if (!EndsAtMidnight) return CheckNotExpiredHolidayDate(Start, End);
    DateTime now = UnbiasedTime::UtcNow();
    return Start <= now && now < End;
}

EventPeriod EventSchedule::GetNearestPeriod() const {
    if (EndsAtMidnight) return {Start, End, End};
    const Holiday days = GetCurrentHoliday(Start, End);
    const DateTime end = days.End + End.TimeOfDay();
    return {days.Start + Start.TimeOfDay(), end, end};
}

DateTime EventSchedule::GetClosingTime(DateTime end) const {
    return EndsAtMidnight ? end : end.Date().AddDays(GraceDays + 1);
}

bool EventSchedule::IsOpen(const EventPeriod& period) const {
    DateTime now = UnbiasedTime::UtcNow();
    return period.Start.Date() <= now && now < GetClosingTime(period.End);
}
