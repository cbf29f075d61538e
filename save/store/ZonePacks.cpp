#include "save/store/ZonePacks.h"

#include "content/store/Offer.h"
#include "save/Search.h"
#include "save/player/User.h"

ZonePacksSave Save::ZonePack;

void ZonePacksSave::AddPackSave(const ZonePackSave& purchasedPack) {
    ZonePackSave& known = Dictionary[purchasedPack.ZoneId];
    known.ZoneId = purchasedPack.ZoneId;
    known.Buy += purchasedPack.Buy;
}

std::vector<int> ZonePacksSave::GetZonesWithUnboughtPack() const {
    std::vector<int> zones = Save::User.CompletedZone;
    std::erase_if(
        zones, [&](int zone) { return GetValueOrDefault(Dictionary, zone).Buy > 0 || !Base::ZonePackage.Find(zone); });
    return zones;
}
