// The list of all offers that the player has unlocked, for example by completing a certain zone. OfferSale.cpp contains
// the functions of a single offer.
#include "save/player/Offers.h"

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

// Three offers share a limit: each purchase of Starter or Vip also uses up purchases of Supreme. Returns how many.
int GetLostPurchasesOfSupreme(OfferType boughtOffer) {
    if (boughtOffer == OfferType::Starter) return 1;
    return boughtOffer == OfferType::Vip ? 2 : 0;
}
}  // namespace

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
