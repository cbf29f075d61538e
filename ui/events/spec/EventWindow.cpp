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
    auto count = [&colour](const std::string& says, TimeSpan left) {
        return Tr(says) + " " + TextMeshUtility::ChangeColor(MathExtension::Show(left), colour);
    };
    if (IsOn()) return count(term, Left());
    return IsShopOpen() ? count("Event/Shops_Close", ShopEnd() - UnbiasedTime::UtcNow()) : Tr("End_Event");
}

EventWindow EventWindow::Of(Season (*season)()) {
    // Its dates may be those of an earlier year, but what is on ends in this one.
    auto end = [season] {
        std::optional<Turn> turn = season().Current();
        return turn ? turn->End : season().End;
    };
    auto returns = [season] {
        DateTime start = season().Start;
        return start > UnbiasedTime::UtcNow() ? std::optional(start) : std::nullopt;
    };
    return {.End = end,
            .IsInSeason = [season] { return season().Lasts(); },
            .GraceDays = season().GraceDays,
            .Returns = returns};
}
