// Offers that are unlocked during the game, for example after a certain zone. Most of them are on sale only for a
// limited time, which starts when the offer is unlocked.
#include "save/player/Offers.h"

#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/UpdateOnce.h"
#include "save/player/User.h"

OffersSave Save::Offer;

namespace {
bool MeetsUnlockCondition(const OfferEntity& offer) {
    if (offer.Type == OfferType::Ultimate) return false;  // unlocked only by a purchase
    const bool needsZone = offer.Unlock != -1;
    return !needsZone || Save::User.HasCompletedZone(offer.Unlock);
}
}  // namespace

bool OfferSave::IsOnSale() const { return UnLock && (Forever || SaleEnd() > UnbiasedTime::UtcNow()); }

TimeSpan OfferSave::GetTimeLeft() const { return std::max(TimeSpan(), SaleEnd() - UnbiasedTime::UtcNow()); }

TimeSpan OfferSave::GetSaleDuration() const {
    const OfferEntity* tableRow = Base::Offer.Find(Type);
    return TimeSpan::FromSeconds(tableRow ? double(tableRow->Time) : 0);
}

void OfferSave::StartSale() {
    constexpr int unlimited = -1;
    const OfferEntity* tableRow = Base::Offer.Find(Type);
    UnLock = true;
    Forever = tableRow && tableRow->Time == unlimited;
    SaleEnd() = UnbiasedTime::UtcNow() + GetSaleDuration();  // has no effect if the offer is unlimited
}

void OfferSave::Reset() {
    PurchaseCount() = 0;
    StartSale();
    On::ResetOffer.Post(Type);
}

OfferSave& OffersSave::Unlock(OfferType type) {
    if (OfferSave* unlockedOffer = FindValue(UnlockedOffers(), type)) return *unlockedOffer;
    OfferSave& newOffer = UnlockedOffers()[type];
    newOffer.Type = type;
    newOffer.StartSale();
    return newOffer;
}

void OffersSave::UnlockAvailableOffers() {
    for (const OfferEntity& offer : Base::Offer)
        if (MeetsUnlockCondition(offer)) Unlock(offer.Type);
    if (WasBought(OfferType::Starter)) Unlock(OfferType::Supreme);
}

bool OffersSave::WasBought(OfferType type) const {
    const OfferSave* offer = FindValue(UnlockedOffers(), type);
    return offer && offer->IsOwn();
}

bool OffersSave::IsSoldOut(OfferType type) const {
    const OfferEntity& tableRow = Base::Offer[type];
    const OfferSave* unlockedOffer = FindValue(UnlockedOffers(), type);
    const bool isLimitReached = unlockedOffer && unlockedOffer->PurchaseCount() >= tableRow.Limit;
    if (isLimitReached) return true;
    return std::ranges::any_of(tableRow.Reward,
                               [](const LootData& reward) { return Utils::IsDuplicateReward(reward); });
}

// Buying Starter or Vip also counts as one or two purchases of Supreme, which has a limit.
void OffersSave::RecordPurchase(OfferType type) {
    Unlock(type).CountPurchase();
    if (type == OfferType::Starter) Unlock(OfferType::Supreme).PurchaseCount() += 1;
    if (type == OfferType::Vip) Unlock(OfferType::Supreme).PurchaseCount() += 2;
}

std::vector<StoredTimeReference> OffersSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [type, offer] : UnlockedOffers())
        times.push_back({offer.SaleEnd(), StoredTimeReference::PeriodTime, offer.GetSaleDuration()});
    return times;
}

void OffersSave::Fix() {
    UnlockAvailableOffers();
    // Earlier versions also unlocked the offer Ultimate without a purchase.
    ChangeOnceAfterUpdate("2.1.1", [this] { UnlockedOffers().erase(OfferType::Ultimate); });
}
