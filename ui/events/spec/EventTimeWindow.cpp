/*
 * Turns an event's end, season and grace days into remaining times and countdown texts. The
 * callbacks are evaluated on each call, so the results follow the clock without the window being
 * rebuilt. Create() ties them to the open period and the schedule of an event.
 */
#include "ui/events/spec/EventTimeWindow.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"

TimeSpan EventTimeWindow::GetTimeLeft() const {
    if (!IsInSeason()) return {};
    // The season can outlast the end. The difference is then negative and becomes zero, which
    // makes IsActive() false.
    return std::max(GetEndTime() - UnbiasedTime::UtcNow(), TimeSpan());
}

DateTime EventTimeWindow::GetShopEndTime() const { return GetEndTime().AddDays(GraceDays); }

bool EventTimeWindow::IsShopOpen() const { return IsInSeason() && UnbiasedTime::UtcNow() < GetShopEndTime(); }

std::string EventTimeWindow::FormatCountdown(const std::string& translationKey, const std::string& color) const {
    // Returns before GetEndTime is needed, which has no default and throws if called while unset.
    if (IsAlwaysActive) return "";
    auto formatTime = [&color](const std::string& label, TimeSpan time) {
        return Tr(label) + " " + TextMeshUtility::ChangeColor(MathExtension::Show(time), color);
    };
    if (IsActive()) return formatTime(translationKey, GetTimeLeft());
    // If the event ended one day ago and GraceDays is 3, this shows two days for the shops.
    return IsShopOpen() ? formatTime("Event/Shops_Close", GetShopEndTime() - UnbiasedTime::UtcNow()) : Tr("End_Event");
}

std::string EventTimeWindow::GetNextEventStartMessage() const {
    std::optional<DateTime> start = FindNextStart();
    if (!start) return Tr("Event/Out_Of_Season");
    return Tr("Event/Back_On", start->Day(), Tr("Month/" + std::to_string(start->Month())));
}

namespace {
std::optional<DateTime> FindFutureStart(const EventDefinition& event) {
    const DateTime start = event.GetSchedule().Start;
    // A start that has already passed does not tell when the event returns, so it counts as
    // unknown.
    const bool isInFuture = start > UnbiasedTime::UtcNow();
    return isInFuture ? std::optional(start) : std::nullopt;
}
}  // namespace

EventTimeWindow EventTimeWindow::Create(GameEvent event) {
    const EventDefinition& definition = EventDefinition::Get(event);
    // These functions run after Create() has returned: the event is captured by value, but the
    // definition by reference, so it has to outlive the window.
    return {.GetEndTime = [event] { return EventPeriods::GetOpenPeriod(event).End; },
            .IsInSeason = [event] { return !EventPeriods::GetOpenPeriod(event).IsEmpty(); },
            .GraceDays = definition.GetSchedule().GraceDays,
            .FindNextStart = [&definition] { return FindFutureStart(definition); }};
}
