#pragma once
#include "save/Record.h"

struct ZonePackSave {
    int ZoneId = 0;
    int Buy = 0;
    FIELDS(ZoneId, Buy)
};

// The packs that the shop offers after a zone is completed.
class ZonePacksSave : public BaseDataSave {
public:
    std::map<int, ZonePackSave> Dictionary;
    FIELDS(Dictionary)

    void RecordPurchase(int zoneId) { AddPackSave({.ZoneId = zoneId, .Buy = 1}); }
    // Adds the number of purchases in `purchasedPack` to the pack of the same zone.
    void AddPackSave(const ZonePackSave& purchasedPack);
    // Returns the completed zones whose pack has not been bought, in the order of their completion.
    std::vector<int> GetZonesWithUnboughtPack() const;
};

namespace Save {
extern ZonePacksSave ZonePack;
}
