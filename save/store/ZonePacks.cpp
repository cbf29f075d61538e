#include "save/store/ZonePacks.h"

#include "content/store/Offer.h"
#include "save/Search.h"
#include "save/player/User.h"

ZonePacksSave Save::ZonePack;

void ZonePacksSave::AddPackSave(const ZonePackSave& purchasedPack) {
    ZonePackSave& storedPack = Dictionary[purchasedPack.ZoneId];
    storedPack.ZoneId = purchasedPack.ZoneId;
    storedPack.Buy += purchasedPack.Buy;
}

std::vector<int> ZonePacksSave::GetZonesWithUnboughtPack() const {
    std::vector<int> zones;
    for (int zone : Save::User.CompletedZone) {
        const bool isBought = GetValueOrDefault(Dictionary, zone).Buy > 0;
        if (!isBought && Base::ZonePackage.Find(zone)) zones.push_back(zone);
    }
    return zones;
}
