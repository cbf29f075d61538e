#include "save/store/ZonePacks.h"

#include "content/store/Offer.h"
#include "save/Search.h"
#include "save/player/User.h"

ZonePacksSave Save::ZonePack;

void ZonePacksSave::AddPackSave(const ZonePackSave& pack) {
    ZonePackSave& known = Dictionary[pack.ZoneId];
    known.ZoneId = pack.ZoneId;
    known.Buy += pack.Buy;
}

std::vector<int> ZonePacksSave::GetZonesOnSale() const {
    std::vector<int> zones = Save::User.CompletedZone;
    std::erase_if(zones,
                  [&](int zone) { return GetAmount(Dictionary, zone).Buy > 0 || !Base::ZonePackage.Find(zone); });
    return zones;
}
