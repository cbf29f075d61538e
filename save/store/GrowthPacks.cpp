#include "save/store/GrowthPacks.h"

#include "save/Search.h"
#include "save/player/User.h"

GrowthPacksSave Save::GrowthPack;

namespace {
void MarkRewardAsClaimed(GrowthPackSave& pack, GrowthPackType track) {
    if (track == GrowthPackType::Free) pack.IsClaimFree = true;
    if (track == GrowthPackType::Premium5Dollars) pack.IsClaimPremium5 = true;
    if (track == GrowthPackType::Premium10Dollars) pack.IsClaimPremium10 = true;
}
}  // namespace

bool GrowthPacksSave::UnlockPremium(GrowthPackType premiumTrack) {
    if (IsTrackUnlocked(premiumTrack)) return false;
    if (premiumTrack == GrowthPackType::Premium5Dollars) IsUnlockPremium5Dollars = true;
    if (premiumTrack == GrowthPackType::Premium10Dollars) IsUnlockPremium10Dollars = true;
    return true;
}

bool GrowthPacksSave::IsTrackUnlocked(GrowthPackType track) const {
    if (track == GrowthPackType::Free) return true;
    return track == GrowthPackType::Premium5Dollars ? IsUnlockPremium5Dollars : IsUnlockPremium10Dollars;
}

bool GrowthPacksSave::IsRewardClaimed(int packId, GrowthPackType track) const {
    const GrowthPackSave* pack = FindValue(Dictionary, packId);
    if (!pack) return false;
    if (track == GrowthPackType::Free) return pack->IsClaimFree;
    return track == GrowthPackType::Premium5Dollars ? pack->IsClaimPremium5 : pack->IsClaimPremium10;
}

bool GrowthPacksSave::CanClaimReward(const GrowthPackEntity& pack, GrowthPackType track) const {
    // The player claims the packs one after another.
    const bool isPreviousClaimed = pack.Id == 0 || IsRewardClaimed(pack.Id - 1, track);
    const bool isNextReward = isPreviousClaimed && !IsRewardClaimed(pack.Id, track);
    return isNextReward && HasCompletedRequiredZones(pack) && IsTrackUnlocked(track);
}

bool GrowthPacksSave::HasCompletedRequiredZones(const GrowthPackEntity& pack) {
    return int(Save::User.CompletedZone.size()) >= pack.Zone;
}

bool GrowthPacksSave::HasClaimableReward() const {
    for (const GrowthPackEntity& pack : Base::GrowthPack) {
        if (!HasCompletedRequiredZones(pack)) continue;
        for (GrowthPackType track : GetEnumValues<GrowthPackType>())
            if (IsTrackUnlocked(track) && !IsRewardClaimed(pack.Id, track)) return true;
    }
    return false;
}

void GrowthPacksSave::ClaimItemsPack(int packId, GrowthPackType track) {
    GrowthPackSave& pack = Dictionary[packId];
    pack.Id = packId;
    if (IsTrackUnlocked(track)) MarkRewardAsClaimed(pack, track);
    Save::MarkRecordsChanged();
}
