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
    void ForwardEventsFrom(IAdFormat& inner) {
        OnLoadFailed.ForwardFrom(inner.OnLoadFailed);
        OnLoadSucceeded.ForwardFrom(inner.OnLoadSucceeded);
        OnImpressionSuccess.ForwardFrom(inner.OnImpressionSuccess);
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
    void ForwardEventsFrom(IFullScreenAd& inner) {
        IAdFormat::ForwardEventsFrom(inner);
        OnShowFailed.ForwardFrom(inner.OnShowFailed);
        OnShowSucceeded.ForwardFrom(inner.OnShowSucceeded);
        OnClicked.ForwardFrom(inner.OnClicked);
        OnClosed.ForwardFrom(inner.OnClosed);
    }
};

class IInterstitialAdapter : public IFullScreenAd {};

class IAppOpenAdapter : public IFullScreenAd {
public:
    Signal<AppState> OnAppStateChanged;

protected:
    void ForwardEventsFrom(IAppOpenAdapter& inner) {
        IFullScreenAd::ForwardEventsFrom(inner);
        OnAppStateChanged.ForwardFrom(inner.OnAppStateChanged);
    }
};

// The only format that the game shows.
class IRewardVideoAdapter : public IFullScreenAd {
public:
    Signal<const Placement&> OnRewarded;  // with what Show was given

    virtual bool IsReady() const = 0;
    virtual void Show(Placement placement) = 0;

protected:
    void ForwardEventsFrom(IRewardVideoAdapter& inner) {
        IFullScreenAd::ForwardEventsFrom(inner);
        OnRewarded.ForwardFrom(inner.OnRewarded);
    }
};
