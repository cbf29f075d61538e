#include "services/ads/AdPacing.h"

#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/run/Zone.h"

namespace {
bool HasReachedFirstAdLevel() {
    const std::pair firstZoneAndLevelWithAds(Save::RemoteConfig.GetNumber("ab_start_zone_tier2"),
                                             Save::RemoteConfig.GetNumber("ab_start_level_tier2"));
    const std::pair currentZoneAndLevel(Utils::GetIdZone(), Live::Zone.Level);
    return currentZoneAndLevel >= firstZoneAndLevelWithAds;
}
}  // namespace

void AdPacing::CheckShowAdsFull() {
    GeneralSave& general = Save::General;
    general.CountLevel++;
    const int levelsBetweenAds = Save::RemoteConfig.GetNumber("ab_count_level_tier2");
    if (!HasReachedFirstAdLevel() || general.CountLevel < levelsBetweenAds) return;
    const double secondsSinceRewardedAd = general.TimeSinceWatchRewardAds().TotalSeconds();
    if (secondsSinceRewardedAd < Tuning().TimeWatchRewardToShowInters) return;
    general.CountLevel = 0;
    Save::MarkRecordsChanged();
}
