/*
 * Counts calls and restarts the count when an ad falls due. The count keeps growing below the
 * start level and after a recent rewarded ad, so the first call after such a block can be due
 * immediately.
 */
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
    // Pairs compare the zone first and the level only within the same zone: with a start at zone
    // 2, level 3, zone 3, level 1 qualifies but zone 2, level 2 does not.
    return currentZoneAndLevel >= firstZoneAndLevelWithAds;
}

bool HasRecentlyWatchedRewardedAd() {
    return Save::General.TimeSinceWatchRewardAds().TotalSeconds() < Tuning().TimeWatchRewardToShowInters;
}
}  // namespace

void AdPacing::CheckShowAdsFull() {
    int& levelsSinceLastAd = Save::General.CountLevel;
    levelsSinceLastAd++;
    const int levelsBetweenAds = Save::RemoteConfig.GetNumber("ab_count_level_tier2");
    const bool isAdDue = HasReachedFirstAdLevel() && levelsSinceLastAd >= levelsBetweenAds;
    if (!isAdDue || HasRecentlyWatchedRewardedAd()) return;
    levelsSinceLastAd = 0;
    Save::MarkRecordsChanged();
}
