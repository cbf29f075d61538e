#include "services/ads/AdLocation.h"

Placement AdLocation::Named(const std::string& location) {
    static const Placement known[] = {
        NewPlacement("R_Ability"),          NewPlacement("R_Win"),         NewPlacement("R_Revive"),
        NewPlacement("R_RewardEndGamePvp"), NewPlacement("R_SpecItem"),    NewPlacement("R_EndSeason"),
        NewPlacement("R_RewardEvent"),      NewPlacement("R_Win_BF"),      NewPlacement("R_RecoverOne"),
        NewPlacement("R_Offline"),          NewPlacement("R_BlackMarket"), NewPlacement("R_SilverChest"),
        NewPlacement("R_RoyalChest"),       NewPlacement("R_DailyGift"),
    };
    for (const Placement& placement : known)
        if (placement->Location == location) return placement;
    return NewPlacement(location);
}
