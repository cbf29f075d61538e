#pragma once
#include "content/store/Offer.h"
#include "save/Record.h"

ENUM(GrowthPackType, Free, Premium5Dollars, Premium10Dollars)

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

    // False: it was unlocked.
    bool UnlockPremium(GrowthPackType track);
    // The free track always is.
    bool IsUnlocked(GrowthPackType track) const;
    bool IsClaimed(int id, GrowthPackType track) const;
    // Open, paid for and next in its track.
    bool CanClaim(const GrowthPackEntity& pack, GrowthPackType track) const;
    // Enough zones are won for it.
    static bool IsOpen(const GrowthPackEntity& pack);
    // An open rung has something unclaimed on a track that is unlocked.
    bool HasReward() const;
    // A track that is not bought is not claimed.
    void ClaimItemsPack(int id, GrowthPackType track);
};

namespace Save {
extern GrowthPacksSave GrowthPack;
}
