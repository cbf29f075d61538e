#pragma once
#include "framework/Signal.h"
#include "services/ads/AdRecords.h"

// What each format of ad looks like to the game, whoever sells it. Failures come as events, never as exceptions.
// `PassOn` lets all events of another adapter of the format come out of this one too.

class IAdFormat {
public:
    Signal<const AdError&> OnLoadFailed;
    Signal<const Placement&> OnLoadSucceeded;  // only a banner has a placement by then
    Signal<const ImpressionData&> OnImpressionSuccess;

    virtual ~IAdFormat() = default;
    virtual void Load() = 0;

protected:
    void PassOn(IAdFormat& inner) {
        OnLoadFailed.Follow(inner.OnLoadFailed);
        OnLoadSucceeded.Follow(inner.OnLoadSucceeded);
        OnImpressionSuccess.Follow(inner.OnImpressionSuccess);
    }
};

class IBannerAdapter : public IAdFormat {};

// One that covers the game until it is closed.
class IFullScreenAd : public IAdFormat {
public:
    Signal<const AdError&> OnShowFailed;
    Signal<const Placement&> OnShowSucceeded, OnClicked;
    Signal<> OnClosed;

protected:
    void PassOn(IFullScreenAd& inner) {
        IAdFormat::PassOn(inner);
        OnShowFailed.Follow(inner.OnShowFailed);
        OnShowSucceeded.Follow(inner.OnShowSucceeded);
        OnClicked.Follow(inner.OnClicked);
        OnClosed.Follow(inner.OnClosed);
    }
};

class IInterstitialAdapter : public IFullScreenAd {};

class IAppOpenAdapter : public IFullScreenAd {
public:
    Signal<AppState> OnAppStateChanged;

protected:
    void PassOn(IAppOpenAdapter& inner) {
        IFullScreenAd::PassOn(inner);
        OnAppStateChanged.Follow(inner.OnAppStateChanged);
    }
};

// The only format that the game shows.
class IRewardVideoAdapter : public IFullScreenAd {
public:
    Signal<const Placement&> OnRewarded;  // with what Show was given

    virtual bool IsReady() const = 0;
    virtual void Show(Placement placement) = 0;

protected:
    void PassOn(IRewardVideoAdapter& inner) {
        IFullScreenAd::PassOn(inner);
        OnRewarded.Follow(inner.OnRewarded);
    }
};
