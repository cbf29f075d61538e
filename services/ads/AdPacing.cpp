#include "services/ads/AdPacing.h"

#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/run/Zone.h"

namespace {
bool HasReachedFirstAdLevel() {
    std::pair firstAdLevel(Save::RemoteConfig.GetNumber("ab_start_zone_tier2"),
                           Save::RemoteConfig.GetNumber("ab_start_level_tier2"));
    return std::pair(Utils::GetIdZone(), Live::Zone.Level) >= firstAdLevel;
}
}  // namespace

void AdPacing::CheckShowAdsFull() {
    GeneralSave& general = Save::General;
    general.CountLevel++;
    if (!HasReachedFirstAdLevel() || general.CountLevel < Save::RemoteConfig.GetNumber("ab_count_level_tier2")) return;
    if (general.TimeSinceWatchRewardAds().TotalSeconds() < Tuning().TimeWatchRewardToShowInters) return;
    general.CountLevel = 0;
    Save::MarkRecordsChanged();
}
