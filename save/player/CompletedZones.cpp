// The campaign zones that the player has completed, and the abilities that they unlock. Battles offer the abilities of
// a new zone only after the menu has shown them to the player.
#include "framework/Constant.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/player/User.h"

void UserSave::CompleteZone(int zone) {
    if (Constant::IsEventZone(zone)) return;
    AddIfMissing(CompletedZone, zone);
    MissionManager::ReportZoneCompleted();
}

bool UserSave::HasCompletedZone(int zone) const { return Contains(CompletedZone, zone); }

void UserSave::MarkAbilitiesAsSeen(int zone) { AddIfMissing(ZonesWithSeenAbilities(), zone); }
bool UserSave::HasSeenAbilities(int zone) const { return Contains(ZonesWithSeenAbilities(), zone); }

bool UserSave::CanOfferAbility(int zoneRequiredByAbility) const {
    if (zoneRequiredByAbility > HighestRequiredZone) return false;
    // Until the menu has shown the abilities of any zone, battles can offer all of them.
    const std::vector<int>& seenZones = ZonesWithSeenAbilities();
    return seenZones.empty() || std::ranges::max(seenZones) >= zoneRequiredByAbility;
}
