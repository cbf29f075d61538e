// Offers that are unlocked during the game, for example after a certain zone. Most of them are on sale only for a
// limited time, which starts when the offer is unlocked. `OfferSave` is one unlocked offer, and `OffersSave` contains
// all of them.
#include "save/player/Offers.h"

#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/UpdateOnce.h"
#include "save/player/User.h"

OffersSave Save::Offer;

namespace {
bool MeetsUnlockCondition(const OfferEntity& offer) {
    constexpr int noRequiredZone = -1;
    const int requiredZone = offer.Unlock;
    if (offer.Type == OfferType::Ultimate) return false;  // unlocked only by a purchase
    return requiredZone == noRequiredZone || Save::User.HasCompletedZone(requiredZone);
}

// The offer Supreme can be bought only a few times. Returns how many of these purchases the player loses by buying
// another offer.
int GetLostPurchasesOfSupreme(OfferType boughtOffer) {
    if (boughtOffer == OfferType::Starter) return 1;
    return boughtOffer == OfferType::Vip ? 2 : 0;
}
}  // namespace

bool OfferSave::IsOnSale() const { return IsUnlocked() && (Forever || SaleEnd() > UnbiasedTime::UtcNow()); }

TimeSpan OfferSave::GetTimeLeft() const { return std::max(TimeSpan(), SaleEnd() - UnbiasedTime::UtcNow()); }

std::optional<TimeSpan> OfferSave::GetSaleDuration() const {
    constexpr int noTimeLimit = -1;
    const OfferEntity* tableRow = Base::Offer.Find(Type);
    if (!tableRow) return TimeSpan();
    return tableRow->Time == noTimeLimit ? std::nullopt : std::optional(TimeSpan::FromSeconds(double(tableRow->Time)));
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
    return offer && offer->PurchaseCount() > 0;
}

bool OffersSave::IsSoldOut(OfferType type) const {
    const OfferEntity& tableRow = Base::Offer[type];
    const OfferSave* unlockedOffer = FindValue(UnlockedOffers(), type);
    const bool isLimitReached = unlockedOffer && unlockedOffer->PurchaseCount() >= tableRow.Limit;
    if (isLimitReached) return true;
    return std::ranges::any_of(tableRow.Reward,
                               [](const LootData& reward) { return Utils::IsDuplicateReward(reward); });
}

void OffersSave::RecordPurchase(OfferType type) {
    Unlock(type).CountPurchase();
    const int lostPurchases = GetLostPurchasesOfSupreme(type);
    if (lostPurchases > 0) Unlock(OfferType::Supreme).LosePurchases(lostPurchases);
}

std::vector<StoredTimeReference> OffersSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [type, offer] : UnlockedOffers())
        times.push_back({offer.LastOpenTime,  // the time that SaleEnd() returns
                         StoredTimeReference::PeriodTime, offer.GetSaleDuration().value_or(TimeSpan())});
    return times;
}

void OffersSave::BringUpToDate() {
    UnlockAvailableOffers();
    // Earlier versions also unlocked the offer Ultimate without a purchase.
    ChangeOnceAfterUpdate("2.1.1", [this] { UnlockedOffers().erase(OfferType::Ultimate); });
}
