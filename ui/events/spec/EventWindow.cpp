#include "ui/events/spec/EventWindow.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"

TimeSpan EventWindow::Left() const {
    if (!IsInSeason()) return {};
    return std::max(End() - UnbiasedTime::UtcNow(), TimeSpan());
}

DateTime EventWindow::ShopEnd() const { return End().AddDays(GraceDays); }

bool EventWindow::IsShopOpen() const { return IsInSeason() && UnbiasedTime::UtcNow() < ShopEnd(); }

std::string EventWindow::Countdown(const std::string& term, const std::string& colour) const {
    if (IsLasting) return "";
    auto count = [&colour](const std::string& says, TimeSpan left) {
        return Tr(says) + " " + TextMeshUtility::ChangeColor(MathExtension::Show(left), colour);
    };
    if (IsOn()) return count(term, Left());
    return IsShopOpen() ? count("Event/Shops_Close", ShopEnd() - UnbiasedTime::UtcNow()) : Tr("End_Event");
}

std::string EventWindow::Return() const {
    std::optional<DateTime> day = Returns();
    if (!day) return Tr("Event/Out_Of_Season");
    return Tr("Event/Back_On", day->Day(), Tr("Month/" + std::to_string(day->Month())));
}

EventWindow EventWindow::Of(GameEvent event) {
    const EventDefinition& kind = EventDefinition::Get(event);
    auto returns = [&kind] {
        DateTime start = kind.GetSchedule().Start;
        return start > UnbiasedTime::UtcNow() ? std::optional(start) : std::nullopt;
    };
    return {.End = [event] { return EventPeriods::GetOpen(event).End; },
            .IsInSeason = [event] { return !EventPeriods::GetOpen(event).IsNone(); },
            .GraceDays = kind.GetSchedule().GraceDays,
            .Returns = returns};
}
