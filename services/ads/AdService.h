#pragma once
#include "framework/Architecture.h"
#include "services/ads/StandByAds.h"

// The four formats of ad, each the same object for the whole run. They keep themselves loaded, from a moment after the
// service has started, and report what they earn. One that its network does not sell stays the stand-by.
class IAdService : public IService {
public:
    std::unique_ptr<IBannerAdapter> Banner = std::make_unique<NullBannerAdapter>();
    std::unique_ptr<IInterstitialAdapter> Interstitial = std::make_unique<NullInterstitialAdapter>();
    std::unique_ptr<IRewardVideoAdapter> RewardVideo = std::make_unique<NullRewardVideoAdapter>();
    std::unique_ptr<IAppOpenAdapter> AppOpen = std::make_unique<NullAppOpenAdapter>();

    // Tells the network that the game is in the background, or back.
    virtual void SetPause(bool pause) = 0;
};
