/*
 * Joins paid terms into uninterrupted series. The list stays sorted by start time, because
 * GetLastSeries() finds the gaps in a single pass.
 */
#include "save/player/MembershipTerms.h"

MembershipTerms::Series MembershipTerms::GetLastSeries(const std::vector<MembershipPurchase>& terms) {
    Series series;
    for (const MembershipPurchase& term : terms) {
        // A term that was moved 30 days or more after its payment has no time left, so it must not
        // begin a series.
        if (term.GetDuration() <= TimeSpan()) continue;
        const DateTime termStart = term.GetStartTime();
        // Full terms that start on days 0 and 20 end on day 60. A start on day 60 continues the
        // series, but one on day 61 begins a new series.
        const bool isAfterGap = termStart > series.End;
        if (isAfterGap) series = {.Start = termStart, .End = termStart, .FirstTransaction = term.Transaction};
        series.End = series.End + term.GetDuration();
    }
    return series;
}

bool MembershipTerms::AddIfNew(std::vector<MembershipPurchase>& terms, const MembershipPurchase& purchase) {
    const bool isKnown = std::ranges::count(terms, purchase.Transaction, &MembershipPurchase::Transaction) > 0;
    if (isKnown) return false;
    const auto position =
        std::ranges::upper_bound(terms, purchase.GetStartTime(), {}, &MembershipPurchase::GetStartTime);
    terms.insert(position, purchase);
    return true;
}

void MembershipTerms::AddTimesToCorrect(std::vector<StoredTimeReference>& times,
                                        std::vector<MembershipPurchase>& terms) {
    for (MembershipPurchase& term : terms) {
        times.push_back({.Time = term.PaidAt, .Type = StoredTimeReference::PeriodTime});
        times.push_back({.Time = term.MovedAt, .Type = StoredTimeReference::PeriodTime});
    }
}
