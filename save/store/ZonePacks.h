#pragma once
#include "save/Record.h"

struct ZonePackSave {
    int ZoneId = 0;
    int Buy = 0;
    FIELDS(ZoneId, Buy)
};

// The packs that came with won zones.
class ZonePacksSave : public BaseDataSave {
public:
    std::map<int, ZonePackSave> Dictionary;
    FIELDS(Dictionary)

    // Adds its purchases to those of the same zone.
    void AddPackSave(const ZonePackSave& pack);
    // The won zones whose pack has not been bought, in the order in which they were won.
    std::vector<int> GetZonesOnSale() const;
};

namespace Save {
extern ZonePacksSave ZonePack;
}
