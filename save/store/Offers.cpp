#include "save/store/Offers.h"

#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/player/User.h"

OffersSave Save::Offer;
ZonePacksSave Save::ZonePack;
GrowthPacksSave Save::GrowthPack;

bool OfferSave::IsRunTime() const { return UnLock && (Forever || LastOpenTime > UnbiasedTime::UtcNow()); }

bool OfferSave::IsCanBuy() const {
    auto* row = Base::Offer.Find(Type);
    return row && IsRunTime() && Buy < row->Limit;
}

void OfferSave::Open() {
    auto* row = Base::Offer.Find(Type);
    UnLock = true;
    Forever = row && row->Time == -1;
    LastOpenTime = UnbiasedTime::UtcNow().AddSeconds(row ? row->Time : 0);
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
        if (row.Type != OfferType::Ultimate && (row.Unlock == -1 || Save::User.HasCompleted(row.Unlock)))
            Open(row.Type);
    if (CheckOfferIsOwn(OfferType::Starter)) Open(OfferType::Supreme);
}

bool OffersSave::CheckOfferIsOwn(OfferType type) const {
    auto* offer = FindKey(Dictionary, type);
    return offer && offer->IsOwn();
}

void OffersSave::Fix() {
    CheckOpen();
    if (Preferences::Number("2.1.1", 1) != 1) return;
    Dictionary.erase(OfferType::Ultimate);  // since that version it opens by a purchase alone
    Preferences::Set("2.1.1", 0);
}

void ZonePacksSave::AddPackSave(const ZonePackSave& pack) {
    ZonePackSave& known = Dictionary[pack.ZoneId];
    known.ZoneId = pack.ZoneId;
    known.Buy += pack.Buy;
}

void GrowthPacksSave::UnlockPremium(GrowthPackType track) {
    if (track == GrowthPackType::Premium5Dollars) IsUnlockPremium5Dollars = true;
    if (track == GrowthPackType::Premium10Dollars) IsUnlockPremium10Dollars = true;
}

void GrowthPacksSave::ClaimItemsPack(int id, GrowthPackType track) {
    GrowthPackSave& pack = Dictionary[id];
    pack.Id = id;
    if (track == GrowthPackType::Free) pack.IsClaimFree = true;
    if (track == GrowthPackType::Premium5Dollars) pack.IsClaimPremium5 |= IsUnlockPremium5Dollars;
    if (track == GrowthPackType::Premium10Dollars) pack.IsClaimPremium10 |= IsUnlockPremium10Dollars;
    Save();
}
