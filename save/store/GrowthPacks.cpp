#include "save/store/GrowthPacks.h"

#include "save/Search.h"
#include "save/player/User.h"

GrowthPacksSave Save::GrowthPack;

bool GrowthPacksSave::UnlockPremium(GrowthPackType track) {
    if (IsUnlocked(track)) return false;
    if (track == GrowthPackType::Premium5Dollars) IsUnlockPremium5Dollars = true;
    if (track == GrowthPackType::Premium10Dollars) IsUnlockPremium10Dollars = true;
    return true;
}

bool GrowthPacksSave::IsUnlocked(GrowthPackType track) const {
    if (track == GrowthPackType::Free) return true;
    return track == GrowthPackType::Premium5Dollars ? IsUnlockPremium5Dollars : IsUnlockPremium10Dollars;
}

bool GrowthPacksSave::IsClaimed(int id, GrowthPackType track) const {
    auto* pack = FindValue(Dictionary, id);
    if (!pack) return false;
    if (track == GrowthPackType::Free) return pack->IsClaimFree;
    return track == GrowthPackType::Premium5Dollars ? pack->IsClaimPremium5 : pack->IsClaimPremium10;
}

bool GrowthPacksSave::CanClaim(const GrowthPackEntity& pack, GrowthPackType track) const {
    bool isNext = !IsClaimed(pack.Id, track) && (pack.Id == 0 || IsClaimed(pack.Id - 1, track));
    return isNext && IsOpen(pack) && IsUnlocked(track);
}

bool GrowthPacksSave::IsOpen(const GrowthPackEntity& pack) { return int(Save::User.CompletedZone.size()) >= pack.Zone; }

bool GrowthPacksSave::HasReward() const {
    for (auto& pack : Base::GrowthPack)
        for (GrowthPackType track : GetEnumValues<GrowthPackType>())
            if (IsOpen(pack) && IsUnlocked(track) && !IsClaimed(pack.Id, track)) return true;
    return false;
}

void GrowthPacksSave::ClaimItemsPack(int id, GrowthPackType track) {
    GrowthPackSave& pack = Dictionary[id];
    pack.Id = id;
    if (track == GrowthPackType::Free) pack.IsClaimFree = true;
    if (track == GrowthPackType::Premium5Dollars) pack.IsClaimPremium5 |= IsUnlockPremium5Dollars;
    if (track == GrowthPackType::Premium10Dollars) pack.IsClaimPremium10 |= IsUnlockPremium10Dollars;
    Save::MarkChanged();
}
