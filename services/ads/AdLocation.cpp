/*
 * Looks up ad placements by name in a map that is built from a fixed list of locations.
 */
#include "services/ads/AdLocation.h"

#include "save/Search.h"

namespace {
// The places in the game that offer an ad.
const char* const locationsInGame[] = {
    "R_Ability", "R_Win",        "R_Revive",  "R_RewardEndGamePvp", "R_SpecItem",    "R_EndSeason",  "R_RewardEvent",
    "R_Win_BF",  "R_RecoverOne", "R_Offline", "R_BlackMarket",      "R_SilverChest", "R_RoyalChest", "R_DailyGift"};

std::map<std::string, Placement> CreatePlacementsInGame() {
    std::map<std::string, Placement> placements;
    for (const char* location : locationsInGame) placements[location] = MakePlacement(location);
    return placements;
}
}  // namespace

Placement AdLocation::GetPlacement(const std::string& placementName) {
    // Built once, on the first call, and shared by all later calls.
    static const std::map<std::string, Placement> placementsInGame = CreatePlacementsInGame();
    const Placement* placement = FindValue(placementsInGame, placementName);
    // A placement for an unknown name is not added to the map, so it is made anew on each call.
    return placement ? *placement : MakePlacement(placementName);
}
