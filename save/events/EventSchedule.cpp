#include "save/events/EventSchedule.h"

#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"
#include "save/events/EventModeUtils.h"

using EventModeUtils::IsInHoliday, EventModeUtils::MoveHolidayToCurrentYear, EventModeUtils::Holiday;

namespace {
const RemoteConfigSave& remote = Save::RemoteConfig;
}

bool EventPeriod::IsSamePeriod(const EventPeriod& other) const {
    const TimeSpan overlap = std::min(FirstEnd, other.FirstEnd) - std::max(Start, other.Start);
    const TimeSpan shorterDuration = std::min(FirstEnd - Start, other.FirstEnd - other.Start);
    return Start == other.Start || overlap * 2 > shorterDuration;
}

EventSchedule EventSchedule::FromRemoteConfig(const std::string& startKey, const std::string& endKey, int graceDays) {
    static const RemoteConfigSave defaultConfig;
    const bool areDatesAnnounced = remote.GetTime(endKey) != defaultConfig.GetTime(endKey);
    // A schedule without dates is never active.
    if (!areDatesAnnounced) return {.GraceDays = graceDays, .IsEndExclusive = true};
    return {.Start = remote.GetTime(startKey), .End = remote.GetTime(endKey), .GraceDays = graceDays};
}

EventSchedule EventSchedule::GetChristmasSchedule() {
    using EventModeUtils::TimeWindow;
    const TimeWindow window = EventModeUtils::FindCurrentOrNextWindow(EventModeID::Christmas).value_or(TimeWindow());
    return {.Start = window.Start, .End = window.End, .IsEndExclusive = true};
}

EventSchedule EventSchedule::GetNewHeroSchedule() {
    return {.Start = remote.GetBannerPeriodStart(), .End = remote.NextDateTimeHeroBannerS(), .IsEndExclusive = true};
}

bool EventSchedule::IsActive() const {
    if (!IsEndExclusive) return IsInHoliday(Start, End);
    const DateTime now = UnbiasedTime::UtcNow();
    return Start <= now && now < End;
}

EventPeriod EventSchedule::GetCurrentOrNearestPeriod() const {
    if (IsEndExclusive) return {.Start = Start, .End = End, .FirstEnd = End};
    const Holiday holiday = MoveHolidayToCurrentYear(Start, End);
    const DateTime start = holiday.Start + Start.TimeOfDay();
    const DateTime end = holiday.End + End.TimeOfDay();
    return {.Start = start, .End = end, .FirstEnd = end};
}

DateTime EventSchedule::GetEndWithGraceDays(DateTime periodEnd) const {
    return IsEndExclusive ? periodEnd : periodEnd.Date().AddDays(GraceDays + 1);
}

bool EventSchedule::IsPeriodOpen(const EventPeriod& period) const {
    const DateTime now = UnbiasedTime::UtcNow();
    return period.Start.Date() <= now && now < GetEndWithGraceDays(period.End);
}
