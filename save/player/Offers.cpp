#include "save/player/Offers.h"

#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/Loot.h"
#include "save/Search.h"
#include "save/player/User.h"

OffersSave Save::Offer;

bool OfferSave::IsRunTime() const { return UnLock && (Forever || LastOpenTime > UnbiasedTime::UtcNow()); }

TimeSpan OfferSave::GetTimeLeft() const { return std::max(TimeSpan(), LastOpenTime - UnbiasedTime::UtcNow()); }

TimeSpan OfferSave::GetSaleDuration() const {
    auto* row = Base::Offer.Find(Type);
    return TimeSpan::FromSeconds(row ? double(row->Time) : 0);
}

void OfferSave::Open() {
    auto* row = Base::Offer.Find(Type);
    UnLock = true;
    Forever = row && row->Time == -1;
    LastOpenTime = UnbiasedTime::UtcNow() + GetSaleDuration();
}

void OfferSave::Reset() {
    Buy = 0;
    Open();
    On::ResetOffer.Post(Type);
}

OfferSave& OffersSave::Open(OfferType type) {
    auto [offer, isNew] = Dictionary.try_emplace(type);
    if (isNew) {
        offer->second.Type = type;
        offer->second.Open();
    }
    return offer->second;
}

void OffersSave::CheckOpen() {
    for (auto& row : Base::Offer)
        if (row.Type != OfferType::Ultimate && (row.Unlock == -1 || Save::User.HasCompletedZone(row.Unlock)))
            Open(row.Type);
    if (CheckOfferIsOwn(OfferType::Starter)) Open(OfferType::Supreme);
}

bool OffersSave::CheckOfferIsOwn(OfferType type) const {
    auto* offer = FindValue(Dictionary, type);
    return offer && offer->IsOwn();
}

bool OffersSave::IsSoldOut(OfferType type) const {
    const OfferEntity& row = Base::Offer[type];
    auto* offer = FindValue(Dictionary, type);
    if (offer && offer->Buy >= row.Limit) return true;
    return std::ranges::any_of(row.Reward, [](auto& part) { return Utils::IsDuplicateReward(part); });
}

void OffersSave::RecordPurchase(OfferType type) {
    // A purchase of Starter or Vip counts as this number of Supreme purchases.
    constexpr int SupremeOfStarter = 1, SupremeOfVip = 2;
    Open(type).BuySuccess();
    if (type == OfferType::Starter) Open(OfferType::Supreme).Buy += SupremeOfStarter;
    if (type == OfferType::Vip) Open(OfferType::Supreme).Buy += SupremeOfVip;
}

std::vector<StoredTime> OffersSave::GetStoredTimes() {
    std::vector<StoredTime> times;
    for (auto& [type, offer] : Dictionary)
        times.push_back({offer.LastOpenTime, StoredTime::PeriodTime, offer.GetSaleDuration()});
    return times;
}

void OffersSave::Fix() {
    CheckOpen();
    if (Preferences::GetNumber("2.1.1", 1) != 1) return;
    // Removes the Ultimate offer, which must not be unlocked without a purchase.
    Dictionary.erase(OfferType::Ultimate);
    Preferences::Set("2.1.1", 0);
}
