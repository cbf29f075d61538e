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
    int baseRetryDelay = 1;  // seconds until the first retry
    int maxRetryAttemptRequest = 3;
    FIELDS(androidMaxApplovinAppKey, androidMaxApplovinBannerUnitId, androidMaxApplovinInterstitialUnitId,
           androidMaxApplovinRewardedVideoUnitId, bannerPosition, baseRetryDelay, maxRetryAttemptRequest)
};

class AdService : public IAdService {
public:
    // The adapters load their ads in the order in which they are created here. They share one retry delay.
    AdService() {
        Banner = AddLoadingAndReporting(
            MaxApplovinBanner(*network, settings.androidMaxApplovinBannerUnitId, settings.bannerPosition));
        Interstitial =
            AddLoadingAndReporting(MaxApplovinInterstitial(*network, settings.androidMaxApplovinInterstitialUnitId));
        RewardVideo =
            AddLoadingAndReporting(MaxApplovinRewardVideo(*network, settings.androidMaxApplovinRewardedVideoUnitId));
    }

    Task<> OnInit(Architecture&) override {
        network->OnInitialized.Subscribe([this] { retryDelay.Request(); });
        network->Initialize(settings.androidMaxApplovinAppKey);
        co_return;
    }

    void SetPause(bool isPaused) override { network->SetPause(isPaused); }

private:
    // Adds decorators that load new ads automatically, and report the revenue of each ad to the analytics service and
    // to the attribution service.
    template <class Format>
    std::unique_ptr<Format> AddLoadingAndReporting(std::unique_ptr<Format> adapter) {
        adapter = std::make_unique<AutoRequest<Format>>(retryDelay, std::move(adapter));
        adapter = std::make_unique<AdRevenue<Format>>(FirebaseMeasureAdRevenue::LogAdRevenueEvent, std::move(adapter));
        adapter = std::make_unique<AdRevenue<Format>>(AdjustMeasureAdRevenue::LogAdRevenueEvent, std::move(adapter));
        return adapter;
    }

    const AdServiceSettings& settings = AdServiceSettings::Instance();
    const std::unique_ptr<IAdNetwork> network = CreateAdNetwork();
    ExponentialCooldown retryDelay{settings.maxRetryAttemptRequest, settings.baseRetryDelay};
};
SERVICE(IAdService, AdService)
}  // namespace
