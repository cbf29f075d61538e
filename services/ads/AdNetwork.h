#pragma once
#include "framework/Signal.h"
#include "services/ads/AdRecords.h"

// What a network tells about one of its ads.
struct AdNotice {
    enum Kind { Loaded, LoadFailed, Displayed, DisplayFailed, Clicked, Rewarded, RevenuePaid, Hidden };
    AdFormat Format;
    Kind Type;
    std::string Unit, Network, Placement;
    double Revenue = 0;  // in US dollars
    int ErrorCode = 0;
};

// The error codes of networks.
namespace AdNetworkError {
constexpr int NoFill = 204, LoadFailed = -5001, NoNetwork = -1009, Timeout = -1001, NetworkError = -1000;
}

// What the game needs of whoever sells its ads. All news comes on the main thread, never inside the call that caused
// it.
class IAdNetwork {
public:
    Signal<> OnInitialized;
    Signal<const AdNotice&> OnNotice;

    virtual ~IAdNetwork() = default;
    virtual void Initialize(const std::string& sdkKey) = 0;
    virtual void SetPause(bool pause) {}
    virtual void CreateBanner(const std::string& unit, BannerPosition position, Color background,
                              const std::string& placement) = 0;
    virtual void LoadInterstitial(const std::string& unit) = 0;
    virtual void LoadRewardedAd(const std::string& unit) = 0;
    virtual bool IsRewardedAdReady(const std::string& unit) const = 0;
    virtual void ShowRewardedAd(const std::string& unit, const std::string& placement) = 0;
};

// Nobody sells ads to this game yet: a stand-in shows a picture with a clock, and the script word `ad` steers it.
std::unique_ptr<IAdNetwork> MakeAdNetwork();
