#pragma once
#include "framework/Architecture.h"
#include "services/ads/NullAds.h"

// The adapters of the ad formats. They load new ads automatically and report revenue. A format without an ad network
// has a null adapter, which shows no ads.
class IAdService : public IService {
public:
    std::unique_ptr<IBannerAdapter> Banner = std::make_unique<NullBannerAdapter>();
    std::unique_ptr<IInterstitialAdapter> Interstitial = std::make_unique<NullInterstitialAdapter>();
    std::unique_ptr<IRewardVideoAdapter> RewardVideo = std::make_unique<NullRewardVideoAdapter>();
    std::unique_ptr<IAppOpenAdapter> AppOpen = std::make_unique<NullAppOpenAdapter>();

    // Notifies the ad network that the game has moved to the background or returned from it.
    virtual void SetPause(bool isPaused) = 0;
};
