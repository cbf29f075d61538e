#pragma once
#include "services/ads/AdFormats.h"

// Null adapters for ad formats without an ad network.

class NullBannerAdapter : public IBannerAdapter {
public:
    void Load() override {}
};

class NullInterstitialAdapter : public IInterstitialAdapter {
public:
    void Load() override {}
};

// Never has a video ready. Show() raises OnRewarded immediately.
class NullRewardVideoAdapter : public IRewardVideoAdapter {
public:
    void Load() override {}
    bool IsReady() const override { return false; }
    void Show(Placement placement) override { OnRewarded.Raise(placement); }
};

// Load() always succeeds immediately.
class NullAppOpenAdapter : public IAppOpenAdapter {
public:
    void Load() override { OnLoadSucceeded.Raise(nullptr); }
};
