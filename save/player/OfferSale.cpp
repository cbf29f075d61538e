// The sale of an offer, which starts when the offer is unlocked. Most offers are on sale only for a limited time.
#include "framework/UnbiasedTime.h"
#include "save/player/Offers.h"

bool OfferSave::IsOnSale() const { return IsUnlocked() && (Forever || SaleEnd() > UnbiasedTime::UtcNow()); }

TimeSpan OfferSave::GetTimeLeft() const { return std::max(TimeSpan(), SaleEnd() - UnbiasedTime::UtcNow()); }

std::optional<TimeSpan> OfferSave::GetSaleDuration() const {
    constexpr int noTimeLimit = -1;
    const OfferEntity* tableRow = Base::Offer.Find(Type);
    if (!tableRow) return TimeSpan();  // the game no longer has this offer, so its sale is over
    if (tableRow->Time == noTimeLimit) return std::nullopt;
    return TimeSpan::FromSeconds(double(tableRow->Time));
}

void OfferSave::StartSale() {
    const std::optional<TimeSpan> duration = GetSaleDuration();
    UnLock = true;
    Forever = !duration;
    LastOpenTime = UnbiasedTime::UtcNow() + duration.value_or(TimeSpan());  // the time that SaleEnd() returns
}

void OfferSave::Reset() {
    Buy = 0;  // the number that PurchaseCount() returns
    StartSale();
    On::ResetOffer.Post(Type);
}
