#pragma once
#include "framework/Architecture.h"
#include "services/ads/AdFormats.h"

// The four formats of ad, each the same object for the whole run. They keep themselves loaded, from a moment after the
// service has started, and report what they earn.
class IAdService : public IService {
public:
    std::unique_ptr<IBannerAdapter> Banner;
    std::unique_ptr<IInterstitialAdapter> Interstitial;
    std::unique_ptr<IRewardVideoAdapter> RewardVideo;
    std::unique_ptr<IAppOpenAdapter> AppOpen;

    // Tells the network that the game is in the background, or back.
    virtual void SetPause(bool pause) = 0;
};
