#include "services/ads/AdLocation.h"

Placement AdLocation::GetPlacement(const std::string& location) {
    static const Placement sharedPlacements[] = {
        MakePlacement("R_Ability"),          MakePlacement("R_Win"),         MakePlacement("R_Revive"),
        MakePlacement("R_RewardEndGamePvp"), MakePlacement("R_SpecItem"),    MakePlacement("R_EndSeason"),
        MakePlacement("R_RewardEvent"),      MakePlacement("R_Win_BF"),      MakePlacement("R_RecoverOne"),
        MakePlacement("R_Offline"),          MakePlacement("R_BlackMarket"), MakePlacement("R_SilverChest"),
        MakePlacement("R_RoyalChest"),       MakePlacement("R_DailyGift"),
    };
    for (const Placement& sharedPlacement : sharedPlacements)
        if (sharedPlacement->Location == location) return sharedPlacement;
    const Placement newPlacement = MakePlacement(location);
    return newPlacement;
}
