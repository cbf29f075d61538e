#pragma once
#include "framework/Signal.h"
#include "services/ads/AdRecords.h"

// Base class for all ad formats. Errors are reported as events, never as exceptions. ForwardEventsFrom() makes an
// adapter raise all events of another adapter too.

class IAdFormat {
public:
    Signal<const AdError&> OnLoadFailed;
    Signal<const Placement&> OnLoadSucceeded;  // the placement is only meaningful for banners
    Signal<const ImpressionData&> OnImpressionSuccess;

    virtual ~IAdFormat() = default;
    virtual void Load() = 0;

protected:
    void ForwardEventsFrom(IAdFormat& source) {
        OnLoadFailed.RaiseOnSignal(source.OnLoadFailed);
        OnLoadSucceeded.RaiseOnSignal(source.OnLoadSucceeded);
        OnImpressionSuccess.RaiseOnSignal(source.OnImpressionSuccess);
    }
};

class IBannerAdapter : public IAdFormat {};

// An ad that covers the game until the player closes it.
class IFullScreenAd : public IAdFormat {
public:
    Signal<const AdError&> OnShowFailed;
    Signal<const Placement&> OnShowSucceeded, OnClicked;
    Signal<> OnClosed;

protected:
    void ForwardEventsFrom(IFullScreenAd& source) {
        IAdFormat::ForwardEventsFrom(source);
        OnShowFailed.RaiseOnSignal(source.OnShowFailed);
        OnShowSucceeded.RaiseOnSignal(source.OnShowSucceeded);
        OnClicked.RaiseOnSignal(source.OnClicked);
        OnClosed.RaiseOnSignal(source.OnClosed);
    }
};

class IInterstitialAdapter : public IFullScreenAd {};

class IAppOpenAdapter : public IFullScreenAd {
public:
    Signal<AppState> OnAppStateChanged;

protected:
    void ForwardEventsFrom(IAppOpenAdapter& source) {
        IFullScreenAd::ForwardEventsFrom(source);
        OnAppStateChanged.RaiseOnSignal(source.OnAppStateChanged);
    }
};

// An ad that the player watches for a reward. The game shows no other ad format.
class IRewardVideoAdapter : public IFullScreenAd {
public:
    Signal<const Placement&> OnRewarded;  // contains the placement that was passed to Show()

    virtual bool IsReady() const = 0;
    virtual void Show(Placement placement) = 0;

protected:
    void ForwardEventsFrom(IRewardVideoAdapter& source) {
        IFullScreenAd::ForwardEventsFrom(source);
        OnRewarded.RaiseOnSignal(source.OnRewarded);
    }
};
