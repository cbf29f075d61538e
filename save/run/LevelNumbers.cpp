// The numbers that identify the current level in analytics.
#include "content/battle/Zone.h"
#include "save/run/Zone.h"

int Utils::GetIdTrackingEvent() {
    const int zone = Live::Zone.Zone;
    const ZoneEntity* previousZone = Base::Zone.Find(zone - 1);
    const int levelsPerZone = previousZone ? previousZone->Level.size() : 1;
    return Live::Zone.Level + zone * levelsPerZone;
}

int Utils::GetIdZone() { return Live::Zone.Zone + 1; }
int Utils::GetIdLevel() { return Live::Zone.Level + 1; }
