// Adapts an ad network to the interfaces that the game uses, one for each format of ads. All formats share the
// network, so each adapter handles only the notices about its own format.
#include "services/ads/Mediation.h"

namespace {
ImpressionData ToImpressionData(const AdNotice& ad) {
    return {AdPlatform::Max, ad.Network, ad.Unit, ad.Format, ad.Placement, "USD", ad.Revenue};
}

// The common part of all adapters. `Format` is the interface of a format, such as IBannerAdapter.
template <class Format>
class NetworkAdapter : public Format {
public:
    NetworkAdapter(IAdNetwork& network, AdFormat format, std::string unitId)
        : network(network), unitId(std::move(unitId)) {
        network.OnNotice.Subscribe([this, format](const AdNotice& ad) {
            if (ad.Format == format) HandleNotice(ad);
        });
    }

protected:
    IAdNetwork& network;
    const std::string unitId;
    Placement placement;

private:
    void HandleNotice(const AdNotice& ad) {
        if (ad.Type == AdNotice::Loaded) this->OnLoadSucceeded.Raise(placement);
        if (ad.Type == AdNotice::LoadFailed) this->OnLoadFailed.Raise(ToErrorCode(ad.ErrorCode, placement));
        if (ad.Type == AdNotice::RevenuePaid) this->OnImpressionSuccess.Raise(ToImpressionData(ad));
        // The other signals exist only in some formats.
        if constexpr (std::derived_from<Format, IFullScreenAd>) {
            if (ad.Type == AdNotice::Displayed) this->OnShowSucceeded.Raise(placement);
            if (ad.Type == AdNotice::DisplayFailed) this->OnShowFailed.Raise(ToErrorCode(ad.ErrorCode, placement));
            if (ad.Type == AdNotice::Clicked) this->OnClicked.Raise(placement);
            if (ad.Type == AdNotice::Hidden) this->OnClosed.Raise();
        }
        if constexpr (std::derived_from<Format, IRewardVideoAdapter>)
            if (ad.Type == AdNotice::Rewarded) this->OnRewarded.Raise(placement);
    }
};

class Banner : public NetworkAdapter<IBannerAdapter> {
public:
    Banner(IAdNetwork& network, std::string unitId, BannerPosition position)
        : NetworkAdapter(network, AdFormat::Banner, std::move(unitId)), position(position) {
        placement = MakePlacement("Banner");
    }
    void Load() override { network.CreateBanner(unitId, position, White, placement->Location); }

private:
    static constexpr Color White = {1, 1, 1, 1};
    BannerPosition position;
};

class Interstitial : public NetworkAdapter<IInterstitialAdapter> {
public:
    using NetworkAdapter::NetworkAdapter;
    void Load() override { network.LoadInterstitial(unitId); }
};

class RewardVideo : public NetworkAdapter<IRewardVideoAdapter> {
public:
    using NetworkAdapter::NetworkAdapter;
    void Load() override { network.LoadRewardedAd(unitId); }
    bool IsReady() const override { return network.IsRewardedAdReady(unitId); }
    void Show(Placement newPlacement) override {
        placement = std::move(newPlacement);
        network.ShowRewardedAd(unitId, placement->Location);
    }
};

const struct {
    int NetworkCode;
    AdErrorCode ErrorCode;
    const char* Message;
} Errors[] = {
    {AdNetworkError::NoFill, AdErrorCode::NoAdToShow, "No ads are currently eligible for your device."},
    {AdNetworkError::LoadFailed, AdErrorCode::Unexpected, "An internal state error occurred in the mediation SDK."},
    {AdNetworkError::NoNetwork, AdErrorCode::NoInternet,
     "Indicates that the device is not connected to the internet (e.g. airplane mode)."},
    {AdNetworkError::Timeout, AdErrorCode::ServerResponseFailed,
     "The ad request timed out (usually due to poor connectivity)."},
    {AdNetworkError::NetworkError, AdErrorCode::Unexpected, "The ad request failed due to a generic network error."},
};
}  // namespace

std::unique_ptr<IBannerAdapter> MaxApplovinBanner(IAdNetwork& network, std::string unitId, BannerPosition position) {
    return std::make_unique<Banner>(network, std::move(unitId), position);
}

std::unique_ptr<IInterstitialAdapter> MaxApplovinInterstitial(IAdNetwork& network, std::string unitId) {
    return std::make_unique<Interstitial>(network, AdFormat::Interstitial, std::move(unitId));
}

std::unique_ptr<IRewardVideoAdapter> MaxApplovinRewardVideo(IAdNetwork& network, std::string unitId) {
    return std::make_unique<RewardVideo>(network, AdFormat::RewardedVideo, std::move(unitId));
}

AdError ToErrorCode(int networkErrorCode, Placement failedPlacement) {
    for (const auto& error : Errors)
        if (error.NetworkCode == networkErrorCode)
            return {.Placement = failedPlacement, .ErrorCode = error.ErrorCode, .Message = error.Message};
    return {.Placement = failedPlacement, .ErrorCode = AdErrorCode::Unexpected, .Message = "Unknown reason."};
}
