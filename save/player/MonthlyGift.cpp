// The daily gift of a monthly card. These rules define when the player can claim it:
// - After a gift, the next one is available at midnight, or after 20 hours if that is earlier. Players who play around
//   midnight could otherwise miss a gift.
// - A card never grants more gifts than days have begun since its start. Otherwise, players could claim one every 20
//   hours.
// Cards that follow each other without a gap form a series, and count as a single long card.
#include "framework/LocalTime.h"
#include "save/player/MonthlyCards.h"

using UnbiasedTime::UtcNow;

namespace {
double DaysBetween(DateTime start, DateTime end) { return (end - start).TotalHours() / 24; }

// Returns the next gift of the series. If `storedGift` belongs to an earlier series, this is the first gift.
NextGift GetNextGift(const MembershipTerms::Series& series, const NextGift& storedGift) {
    const bool isSameSeries = storedGift.FirstTransaction == series.FirstTransaction;
    return isSameSeries ? storedGift : NextGift{.FirstTransaction = series.FirstTransaction};
}
}  // namespace

bool NextGift::IsAvailable(const std::vector<MembershipPurchase>& cards) const {
    const DateTime now = UtcNow();
    const MembershipTerms::Series series = MembershipTerms::GetLastSeries(cards);
    const bool isCardActive = now < series.End;
    if (!isCardActive) return false;
    const NextGift gift = GetNextGift(series, *this);
    const bool isDue = series.Start.AddDays(gift.DueDay) <= now;
    const double begunDays = DaysBetween(series.Start, std::min(GetNextLocalMidnight(now), series.End));
    return isDue && gift.ClaimedCount < begunDays;
}

void NextGift::Claim(const std::vector<MembershipPurchase>& cards) {
    constexpr double maxWaitHours = 20;
    const DateTime now = UtcNow();
    const MembershipTerms::Series series = MembershipTerms::GetLastSeries(cards);
    *this = GetNextGift(series, *this);
    ClaimedCount++;
    SetDueTime(series.Start, std::min(GetNextLocalMidnight(now), now.AddHours(maxWaitHours)));
}

void NextGift::SetDueTime(DateTime seriesStart, DateTime dueTime) { DueDay = DaysBetween(seriesStart, dueTime); }
