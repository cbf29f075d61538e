#include "save/events/EventSchedule.h"

#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"
#include "save/events/EventModeUtils.h"

using EventModeUtils::CheckNotExpiredHolidayDate, EventModeUtils::GetCurrentHoliday, EventModeUtils::Holiday;

namespace {
const RemoteConfigSave& remote = Save::RemoteConfig;
}

bool EventPeriod::IsSamePeriod(const EventPeriod& other) const {
    const TimeSpan overlap = std::min(FirstEnd, other.FirstEnd) - std::max(Start, other.Start);
    return Start == other.Start || overlap * 2 > std::min(FirstEnd - Start, other.FirstEnd - other.Start);
}

EventSchedule EventSchedule::FromRemoteConfig(const std::string& startKey, const std::string& endKey, int graceDays) {
    // If the end still has its default value, no dates were announced.
    static const RemoteConfigSave defaultConfig;
    const EventSchedule inactive{.GraceDays = graceDays, .IsEndExclusive = true};
    if (remote.GetTime(endKey) == defaultConfig.GetTime(endKey)) return inactive;
    return {remote.GetTime(startKey), remote.GetTime(endKey), graceDays};
}

EventSchedule EventSchedule::GetChristmasSchedule() {
    const auto [start, end] =
        EventModeUtils::FindCurrentOrNextWindow(EventModeID::Christmas).value_or(EventModeUtils::TimeWindow());
    return {.Start = start, .End = end, .IsEndExclusive = true};
}

EventSchedule EventSchedule::GetNewHeroSchedule() {
    return {.Start = remote.GetBannerPeriodStart(), .End = remote.NextDateTimeHeroBannerS(), .IsEndExclusive = true};
}

bool EventSchedule::IsActive() const {
    if (!IsEndExclusive) return CheckNotExpiredHolidayDate(Start, End);
    DateTime now = UnbiasedTime::UtcNow();
    return Start <= now && now < End;
}

EventPeriod EventSchedule::GetNearestPeriod() const {
    if (IsEndExclusive) return {Start, End, End};
    const Holiday days = GetCurrentHoliday(Start, End);
    const DateTime end = days.End + End.TimeOfDay();
    return {days.Start + Start.TimeOfDay(), end, end};
}

DateTime EventSchedule::GetClosingTime(DateTime periodEnd) const {
    return IsEndExclusive ? periodEnd : periodEnd.Date().AddDays(GraceDays + 1);
}

bool EventSchedule::IsPeriodOpen(const EventPeriod& period) const {
    DateTime now = UnbiasedTime::UtcNow();
    return period.Start.Date() <= now && now < GetClosingTime(period.End);
}
