#pragma once
#include "content/store/Offer.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(ResetOffer, 59, OfferType)

ENUM(GrowthPackType, Free, Premium5Dollars, Premium10Dollars)

// An offer that the player has been made.
class OfferSave {
public:
    OfferType Type = OfferType::None;
    int Buy = 0;            // purchases since it was last opened
    DateTime LastOpenTime;  // the end of its sale
    bool UnLock = false;
    bool Forever = false;
    FIELDS(Type, Buy, LastOpenTime, UnLock, Forever)

    bool IsRunTime() const;
    bool IsCanBuy() const;
    // Until its sale ends; nothing after that.
    TimeSpan TimeLeft() const;
    bool IsOwn() const { return Buy > 0; }
    // Starts its sale.
    void Open();
    // Sells it anew.
    void Reset();
    void BuySuccess() { Buy++; }
};

class OffersSave : public BaseDataSave {
public:
    std::map<OfferType, OfferSave> Dictionary;
    FIELDS(Dictionary)

    // The offer, made now if it never was.
    OfferSave& Open(OfferType type);
    // Makes every offer that the won zones have earned.
    void CheckOpen();
    bool CheckOfferIsOwn(OfferType type) const;
    // Paying for it would bring too little: its sale is over, its limit reached, or its pet the player's already.
    bool IsSoldOut(OfferType type) const;
    // It has been made, and is not sold out.
    bool IsOnSale(OfferType type) const { return Dictionary.contains(type) && !IsSoldOut(type); }
    // Counts a purchase, also of an offer that was never made. The two packs for starters lead on to Supreme.
    void CountPurchase(OfferType type);
    void Fix() override;
};

struct ZonePackSave {
    int ZoneId = 0;
    int Buy = 0;
    FIELDS(ZoneId, Buy)
    void BuySuccess() { Buy++; }
};

// The packs that came with won zones.
class ZonePacksSave : public BaseDataSave {
public:
    std::map<int, ZonePackSave> Dictionary;
    FIELDS(Dictionary)

    // Adds its purchases to those of the same zone.
    void AddPackSave(const ZonePackSave& pack);
    // The won zones whose pack has not been bought, in the order in which they were won.
    std::vector<int> OnSale() const;
};

struct GrowthPackSave {
    int Id = 0;
    bool IsClaimFree = false;
    bool IsClaimPremium5 = false;
    bool IsClaimPremium10 = false;
    FIELDS(Id, IsClaimFree, IsClaimPremium5, IsClaimPremium10)
};

// Which rewards for growing have been taken, and which tracks are bought.
class GrowthPacksSave : public BaseDataSave {
public:
    std::map<int, GrowthPackSave> Dictionary;
    bool IsUnlockPremium5Dollars = false;
    bool IsUnlockPremium10Dollars = false;
    FIELDS(Dictionary, IsUnlockPremium5Dollars, IsUnlockPremium10Dollars)

    void UnlockPremium(GrowthPackType track);
    // The free track always is.
    bool IsUnlocked(GrowthPackType track) const;
    bool IsClaimed(int id, GrowthPackType track) const;
    // Enough zones are won for it.
    static bool IsOpen(const GrowthPackEntity& rung);
    // An open rung has something unclaimed on a track that is unlocked.
    bool HasReward() const;
    // A track that is not bought is not claimed.
    void ClaimItemsPack(int id, GrowthPackType track);
};

namespace Save {
extern OffersSave Offer;
extern ZonePacksSave ZonePack;
extern GrowthPacksSave GrowthPack;
}  // namespace Save
