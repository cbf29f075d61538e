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

// The growth packs: rewards for completed zones, on a free track and two tracks that the player can buy.
class GrowthPacksSave : public BaseDataSave {
public:
    std::map<int, GrowthPackSave> Dictionary;
    bool IsUnlockPremium5Dollars = false;
    bool IsUnlockPremium10Dollars = false;
    FIELDS(Dictionary, IsUnlockPremium5Dollars, IsUnlockPremium10Dollars)

    // Unlocks a track that the player has bought. Returns false if it was already unlocked.
    bool UnlockPremium(GrowthPackType premiumTrack);
    // Whether the player can claim rewards of the track. The free track is always unlocked.
    bool IsTrackUnlocked(GrowthPackType track) const;
    bool IsRewardClaimed(int packId, GrowthPackType track) const;
    // Whether the player can claim the pack's reward on this track. The rewards of a track are claimed in order.
    bool CanClaimReward(const GrowthPackEntity& pack, GrowthPackType track) const;
    // Whether the player has completed enough zones for the pack.
    static bool HasCompletedRequiredZones(const GrowthPackEntity& pack);
    // Whether the player can claim any reward.
    bool HasClaimableReward() const;
    // Marks the reward of a pack as claimed, unless its track is locked. The caller grants the reward.
    void ClaimItemsPack(int packId, GrowthPackType track);
};

namespace Save {
extern GrowthPacksSave GrowthPack;
}
