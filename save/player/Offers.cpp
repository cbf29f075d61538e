// Offers that are unlocked during the game. Most of them are sold only for a limited time.
#include "save/player/Offers.h"

#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/player/User.h"

OffersSave Save::Offer;

namespace {
bool MeetsUnlockCondition(const OfferEntity& offer) {
    if (offer.Type == OfferType::Ultimate) return false;  // unlocked only by a purchase
    const bool needsZone = offer.Unlock != -1;
    return !needsZone || Save::User.HasCompletedZone(offer.Unlock);
}

// Earlier versions unlocked the offer Ultimate for players who had not bought it. Removes it once.
void RemoveUltimateAfterUpdate(OffersSave& offers) {
    const std::string isRemovalPendingKey = "2.1.1";  // the version that removed the offer
    const bool isRemovalPending = Preferences::GetNumber(isRemovalPendingKey, 1) == 1;
    if (!isRemovalPending) return;
    offers.Dictionary.erase(OfferType::Ultimate);
    Preferences::Set(isRemovalPendingKey, 0);
}
}  // namespace

bool OfferSave::IsOnSale() const { return UnLock && (Forever || LastOpenTime > UnbiasedTime::UtcNow()); }

TimeSpan OfferSave::GetTimeLeft() const { return std::max(TimeSpan(), LastOpenTime - UnbiasedTime::UtcNow()); }

TimeSpan OfferSave::GetSaleDuration() const {
    const OfferEntity* tableRow = Base::Offer.Find(Type);
    return TimeSpan::FromSeconds(tableRow ? double(tableRow->Time) : 0);
}

void OfferSave::Open() {
    constexpr int unlimited = -1;
    const OfferEntity* tableRow = Base::Offer.Find(Type);
    UnLock = true;
    Forever = tableRow && tableRow->Time == unlimited;
    LastOpenTime = UnbiasedTime::UtcNow() + GetSaleDuration();
}

void OfferSave::Reset() {
    Buy = 0;
    Open();
    On::ResetOffer.Post(Type);
}

OfferSave& OffersSave::Open(OfferType typeToUnlock) {
    if (OfferSave* unlockedOffer = FindValue(Dictionary, typeToUnlock)) return *unlockedOffer;
    OfferSave& newOffer = Dictionary[typeToUnlock];
    newOffer.Type = typeToUnlock;
    newOffer.Open();
    return newOffer;
}

void OffersSave::CheckOpen() {
    for (const OfferEntity& offer : Base::Offer)
        if (MeetsUnlockCondition(offer)) Open(offer.Type);
    if (CheckOfferIsOwn(OfferType::Starter)) Open(OfferType::Supreme);
}

bool OffersSave::CheckOfferIsOwn(OfferType type) const {
    const OfferSave* offer = FindValue(Dictionary, type);
    return offer && offer->IsOwn();
}

bool OffersSave::IsSoldOut(OfferType type) const {
    const OfferEntity& tableRow = Base::Offer[type];
    const OfferSave* unlockedOffer = FindValue(Dictionary, type);
    const bool isLimitReached = unlockedOffer && unlockedOffer->Buy >= tableRow.Limit;
    if (isLimitReached) return true;
    return std::ranges::any_of(tableRow.Reward,
                               [](const LootData& reward) { return Utils::IsDuplicateReward(reward); });
}

// Buying Starter or Vip also counts as one or two purchases of Supreme, which has a limit.
void OffersSave::RecordPurchase(OfferType type) {
    Open(type).BuySuccess();
    if (type == OfferType::Starter) Open(OfferType::Supreme).Buy += 1;
    if (type == OfferType::Vip) Open(OfferType::Supreme).Buy += 2;
}

std::vector<StoredTimeReference> OffersSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [type, offer] : Dictionary)
        times.push_back({offer.LastOpenTime, StoredTimeReference::PeriodTime, offer.GetSaleDuration()});
    return times;
}

void OffersSave::Fix() {
    CheckOpen();
    RemoveUltimateAfterUpdate(*this);
}
