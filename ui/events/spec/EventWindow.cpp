/*
 * Answers how long an event and its shops remain open, and words this for players. The time left
 * drives IsActive(), while the shops depend on the season and the end plus the grace days. Nothing
 * is cached, so each call compares with the current time.
 */
#include "ui/events/spec/EventWindow.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"

TimeSpan EventWindow::GetTimeLeft() const {
    // Out of season, a window from Create() has an empty period, so its end must not be used.
    if (!IsInSeason()) return {};
    return std::max(GetEndTime() - UnbiasedTime::UtcNow(), TimeSpan());
}

DateTime EventWindow::GetShopEndTime() const { return GetEndTime().AddDays(GraceDays); }

// Both limits apply: grace days cannot keep the shops open once the season is over. At the exact
// closing time they are already closed.
bool EventWindow::IsShopOpen() const { return IsInSeason() && UnbiasedTime::UtcNow() < GetShopEndTime(); }

std::string EventWindow::FormatCountdown(const std::string& term, const std::string& color) const {
    if (IsPermanent) return "";
    auto formatTime = [&color](const std::string& label, TimeSpan time) {
        return Tr(label) + " " + TextMeshUtility::ChangeColor(MathExtension::Show(time), color);
    };
    if (IsActive()) return formatTime(term, GetTimeLeft());
    // Reached only when the event has no time left, so the shops' countdown never hides that of
    // the event.
    return IsShopOpen() ? formatTime("Event/Shops_Close", GetShopEndTime() - UnbiasedTime::UtcNow()) : Tr("End_Event");
}

std::string EventWindow::GetReturnText() const {
    std::optional<DateTime> start = FindNextStart();
    if (!start) return Tr("Event/Out_Of_Season");
    // A start on 5 March passes 5 and the translation of "Month/3".
    return Tr("Event/Back_On", start->Day(), Tr("Month/" + std::to_string(start->Month())));
}

EventWindow EventWindow::Create(GameEvent event) {
    const EventDefinition& definition = EventDefinition::Get(event);
    // The schedule's start is read again on each call, whereas GraceDays below is copied once when
    // the window is created.
    auto findNextStart = [&definition]() -> std::optional<DateTime> {
        DateTime nextStart = definition.GetSchedule().Start;
        if (nextStart <= UnbiasedTime::UtcNow()) return std::nullopt;
        return nextStart;
    };
    return {.GetEndTime = [event] { return EventPeriods::GetOpen(event).End; },
            .IsInSeason = [event] { return !EventPeriods::GetOpen(event).IsNone(); },
            .GraceDays = definition.GetSchedule().GraceDays,
            .FindNextStart = findNextStart};
}
