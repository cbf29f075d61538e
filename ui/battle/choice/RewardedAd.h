#pragma once
#include <memory>
#include <optional>

#include "services/ads/AdsManager.h"

// Shows a rewarded ad and lets a routine wait for it:
//
//     const RewardedAd ad("R_Ability");
//     co_await ad;
//     if (ad.IsRewardEarned()) …
class RewardedAd {
public:
    explicit RewardedAd(const std::string& placementId) {
        AdsManager::ShowRewardedAd([result = result](bool isEarned) { *result = isEarned; }, placementId);
    }
    // Whether the ad has ended or could not be shown.
    bool IsDone() const { return result->has_value(); }
    // Whether the player has earned the reward. Call this only after the ad.
    bool IsRewardEarned() const { return result->value(); }

private:
    // Empty during the ad. Shared with the callback, because the routine may be stopped during the ad.
    std::shared_ptr<std::optional<bool>> result = std::make_shared<std::optional<bool>>();
};
