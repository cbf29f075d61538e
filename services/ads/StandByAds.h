#pragma once
#include "services/ads/AdFormats.h"

// What stands by for a format as long as no network sells it.

class NullBannerAdapter : public IBannerAdapter {
public:
    void Load() override {}
};

class NullInterstitialAdapter : public IInterstitialAdapter {
public:
    void Load() override {}
};

// It never has a video; who shows one all the same is rewarded inside the call.
class NullRewardVideoAdapter : public IRewardVideoAdapter {
public:
    void Load() override {}
    bool IsReady() const override { return false; }
    void Show(Placement placement) override { OnRewarded.Raise(placement); }
};

// Whatever it is to load is there inside the call.
class NullAppOpenAdapter : public IAppOpenAdapter {
public:
    void Load() override { OnLoadSucceeded.Raise(nullptr); }
};
