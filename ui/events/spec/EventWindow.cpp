#include "ui/events/spec/EventWindow.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"

TimeSpan EventWindow::GetTimeLeft() const {
    if (!IsInSeason()) return {};
    return std::max(GetEndTime() - UnbiasedTime::UtcNow(), TimeSpan());
}

DateTime EventWindow::GetShopEndTime() const { return GetEndTime().AddDays(GraceDays); }

bool EventWindow::IsShopOpen() const { return IsInSeason() && UnbiasedTime::UtcNow() < GetShopEndTime(); }

std::string EventWindow::FormatCountdown(const std::string& term, const std::string& color) const {
    if (IsPermanent) return "";
    auto count = [&color](const std::string& says, TimeSpan left) {
        return Tr(says) + " " + TextMeshUtility::ChangeColor(MathExtension::Show(left), color);
    };
    if (IsActive()) return count(term, GetTimeLeft());
    return IsShopOpen() ? count("Event/Shops_Close", GetShopEndTime() - UnbiasedTime::UtcNow()) : Tr("End_Event");
}

std::string EventWindow::GetReturnText() const {
    std::optional<DateTime> day = FindNextStart();
    if (!day) return Tr("Event/Out_Of_Season");
    return Tr("Event/Back_On", day->Day(), Tr("Month/" + std::to_string(day->Month())));
}

EventWindow EventWindow::Create(GameEvent event) {
    const EventDefinition& kind = EventDefinition::Get(event);
    auto returns = [&kind] {
        DateTime start = kind.GetSchedule().Start;
        return start > UnbiasedTime::UtcNow() ? std::optional(start) : std::nullopt;
    };
    return {.GetEndTime = [event] { return EventPeriods::GetOpen(event).End; },
            .IsInSeason = [event] { return !EventPeriods::GetOpen(event).IsNone(); },
            .GraceDays = kind.GetSchedule().GraceDays,
            .FindNextStart = returns};
}
