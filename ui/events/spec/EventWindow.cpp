#include "ui/events/spec/EventWindow.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"

TimeSpan EventWindow::Left() const {
    if (!IsInSeason()) return {};
    return std::max(End() - UnbiasedTime::UtcNow(), TimeSpan());
}

bool EventWindow::IsShopOpen() const { return IsInSeason() && UnbiasedTime::UtcNow() < End().AddDays(GraceDays); }

std::string EventWindow::Countdown(const std::string& term, const std::string& colour) const {
    if (!IsOn()) return Tr("End_Event");
    return Tr(term) + " " + TextMeshUtility::ChangeColor(MathExtension::Show(Left()), colour);
}

EventWindow EventWindow::Of(Season (*season)(), BaseDataSave& record) {
    auto expire = [&record] {
        record.Fix();
        record.Save();
    };
    auto returns = [season] {
        DateTime start = season().Start;
        return start > UnbiasedTime::UtcNow() ? std::optional(start) : std::nullopt;
    };
    return {.End = [season] { return season().End; },
            .IsInSeason = [season] { return season().Lasts(); },
            .Expire = expire,
            .GraceDays = season().GraceDays,
            .Returns = returns};
}
