#pragma once
#include "save/player/Vip.h"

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
