#pragma once
#include "framework/Signal.h"
#include "services/ads/AdRecords.h"

// An event that an ad network reports about an ad.
struct AdNotice {
    enum Kind { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, Rewarded, RevenuePaid, Hidden };
    AdFormat Format;
    Kind Type;
    std::string Unit, Network, Placement;
    double Revenue = 0;  // US dollars
    int ErrorCode = 0;
};

// Error codes of ad networks.
namespace AdNetworkError {
constexpr int NoFill = 204, LoadFailed = -5001, NoNetwork = -1009, Timeout = -1001, NetworkError = -1000;
}

// Interface of ad networks. Events are raised on the main thread, and never during the call that caused them.
class IAdNetwork {
public:
    Signal<> OnInitialized;
    Signal<const AdNotice&> OnNotice;

    virtual ~IAdNetwork() = default;
    virtual void Initialize(const std::string& sdkKey) = 0;
    virtual void SetPause(bool isPaused) {}
    virtual void CreateBanner(const std::string& unit, BannerPosition position, Color background,
                              const std::string& placement) = 0;
    virtual void LoadInterstitial(const std::string& unit) = 0;
    virtual void LoadRewardedAd(const std::string& unit) = 0;
    virtual bool IsRewardedAdReady(const std::string& unit) const = 0;
    virtual void ShowRewardedAd(const std::string& unit, const std::string& placement) = 0;
};

// Creates a simulated ad network, which shows a picture with a countdown. Test scripts control its results with the
// command `ad`.
std::unique_ptr<IAdNetwork> CreateAdNetwork();
