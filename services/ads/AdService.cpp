#include "services/ads/AdService.h"

#include "framework/Settings.h"
#include "services/ads/AdRevenue.h"
#include "services/ads/AutoRequest.h"
#include "services/ads/Mediation.h"

namespace {
struct AdServiceSettings : ScriptableSettingsSingleton<AdServiceSettings> {
    std::string androidMaxApplovinAppKey;
    std::string androidMaxApplovinBannerUnitId, androidMaxApplovinInterstitialUnitId,
        androidMaxApplovinRewardedVideoUnitId;
    BannerPosition bannerPosition = BannerPosition::Bottom;
    int baseRetryDelay = 1;  // seconds
    int maxRetryAttemptRequest = 3;
    FIELDS(androidMaxApplovinAppKey, androidMaxApplovinBannerUnitId, androidMaxApplovinInterstitialUnitId,
           androidMaxApplovinRewardedVideoUnitId, bannerPosition, baseRetryDelay, maxRetryAttemptRequest)
};

// The outer link reports first: attribution before analytics.
template <class Format>
std::unique_ptr<Format> Reporting(std::unique_ptr<Format> format) {
    format = std::make_unique<AdRevenue<Format>>(FirebaseMeasureAdRevenue::LogAdRevenueEvent, std::move(format));
    return std::make_unique<AdRevenue<Format>>(AdjustMeasureAdRevenue::LogAdRevenueEvent, std::move(format));
}

class AdService : public IAdService {
public:
    // One back-off serves all three, and they load in this order. No network sells what opens with the app; what stands
    // by for it is always there, and would end each back-off.
    AdService() {
        Banner = Reporting(
            Reloading(MaxApplovinBanner(*network, settings.androidMaxApplovinBannerUnitId, settings.bannerPosition)));
        Interstitial =
            Reporting(Reloading(MaxApplovinInterstitial(*network, settings.androidMaxApplovinInterstitialUnitId)));
        RewardVideo =
            Reporting(Reloading(MaxApplovinRewardVideo(*network, settings.androidMaxApplovinRewardedVideoUnitId)));
    }

    Task<> OnInit(Architecture&) override {
        network->OnInitialized.Subscribe([this] { strategy.Request(); });
        network->Initialize(settings.androidMaxApplovinAppKey);
        co_return;
    }

    void SetPause(bool pause) override { network->SetPause(pause); }

private:
    template <class Format>
    std::unique_ptr<Format> Reloading(std::unique_ptr<Format> format) {
        return std::make_unique<AutoRequest<Format>>(strategy, std::move(format));
    }

    const AdServiceSettings& settings = AdServiceSettings::Instance();
    const std::unique_ptr<IAdNetwork> network = MakeAdNetwork();
    ExponentialCooldown strategy{settings.maxRetryAttemptRequest, settings.baseRetryDelay};
};
SERVICE(IAdService, AdService)
}  // namespace
