#include "ui/events/spec/EventWindow.h"

#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "save/events/EventModeUtils.h"

TimeSpan EventWindow::Left() const {
    if (!IsInSeason()) return {};
    return std::max(End() - UnbiasedTime::UtcNow(), TimeSpan());
}

bool EventWindow::IsShopOpen() const { return IsInSeason() && UnbiasedTime::UtcNow() < End().AddDays(GraceDays); }

std::string EventWindow::Countdown(const std::string& term, const std::string& colour) const {
    if (!IsOn()) return Tr("End_Event");
    return Tr(term) + " " + TextMeshUtility::ChangeColor(MathExtension::Show(Left()), colour);
}

EventWindow EventWindow::Between(std::function<DateTime()> start, std::function<DateTime()> end, int graceDays,
                                 std::function<void()> expire) {
    auto isInSeason = [=] { return EventModeUtils::CheckNotExpiredHolidayDate(start(), end().AddDays(graceDays)); };
    return {end, isInSeason, std::move(expire), graceDays};
}
