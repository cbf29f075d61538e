#include "save/events/Season.h"

#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"
#include "save/events/EventModeUtils.h"

using EventModeUtils::CheckNotExpiredHolidayDate, EventModeUtils::CurrentHoliday, EventModeUtils::Holiday;

namespace {
const RemoteConfigSave& remote = Save::RemoteConfig;
}

bool Turn::IsSameAs(const Turn& other) const {
    const TimeSpan common = std::min(FirstEnd, other.FirstEnd) - std::max(Start, other.Start);
    return Start == other.Start || common * 2 > std::min(FirstEnd - Start, other.FirstEnd - other.Start);
}

Season Season::Announced(const std::string& start, const std::string& end, int graceDays) {
    static const RemoteConfigSave builtIn;  // whose dates only say that none were fetched
    const Season never{.GraceDays = graceDays, .EndsAtMidnight = true};
    if (remote.Time(end) == builtIn.Time(end)) return never;
    return {remote.Time(start), remote.Time(end), graceDays};
}

Season Season::Christmas() {
    const auto [start, end] = EventModeUtils::CurrentOrNext(EventModeID::Christmas).value_or(EventModeUtils::Window());
    return {.Start = start, .End = end, .EndsAtMidnight = true};
}

Season Season::NewHero() {
    return {.Start = remote.LastDateTimeHeroBannerS(), .End = remote.NextDateTimeHeroBannerS(), .EndsAtMidnight = true};
}

bool Season::IsOn() const {
    if (!EndsAtMidnight) return CheckNotExpiredHolidayDate(Start, End);
    DateTime now = UnbiasedTime::UtcNow();
    return Start <= now && now < End;
}

Turn Season::Told() const {
    if (EndsAtMidnight) return {Start, End, End};
    const Holiday days = CurrentHoliday(Start, End);
    const DateTime end = days.End + End.TimeOfDay();
    return {days.Start + Start.TimeOfDay(), end, end};
}

DateTime Season::Closes(DateTime end) const { return EndsAtMidnight ? end : end.Date().AddDays(GraceDays + 1); }

bool Season::Lasts(const Turn& turn) const {
    DateTime now = UnbiasedTime::UtcNow();
    return turn.Start.Date() <= now && now < Closes(turn.End);
}
