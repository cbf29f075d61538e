#pragma once
#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "framework/UnbiasedTime.h"

// A paid membership of 30 days.
struct MembershipPurchase {
    static constexpr TimeSpan Length = TimeSpan::FromDays(30);

    std::string Transaction;
    DateTime PaidAt;
    // If the player bought the membership in another saved game, the time when the membership became active in the
    // current saved game. Otherwise, DateTime().
    DateTime MovedAt;
    FIELDS(Transaction, StoredAs("Paid") = PaidAt, StoredAs("Moved") = MovedAt)

    DateTime GetStartTime() const { return std::max(PaidAt, MovedAt); }
    TimeSpan GetDuration() const { return std::max(TimeSpan(), PaidAt + Length - GetStartTime()); }
};

// The terms for which the player has paid a membership, sorted by start time. If the player buys a term early, the new
// term starts when the previous term ends.
namespace MembershipTerms {
// An uninterrupted series of terms.
struct Series {
    DateTime Start, End;
    std::string FirstTransaction;  // transaction of the first term
};
// Returns an empty series if there are no terms.
Series GetLastSeries(const std::vector<MembershipPurchase>& terms);
// Returns false if the list already contains the purchase.
bool AddIfNew(std::vector<MembershipPurchase>& terms, const MembershipPurchase& purchase);
// Adds the times that UnbiasedTime corrects if the clock was wrong.
void AddTimesToCorrect(std::vector<StoredTimeReference>& times, std::vector<MembershipPurchase>& terms);
}  // namespace MembershipTerms
