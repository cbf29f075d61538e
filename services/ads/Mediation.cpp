// Adapts an ad network to the interfaces that the game uses, one for each format of ads. All formats share the network,
// and the game uses one ad unit of each format. So each adapter handles all notices about its own format.
#include "services/ads/Mediation.h"

namespace {
ImpressionData ToImpressionData(const AdNotice& ad) {
    return {.AdPlatform = AdPlatform::Max,
            .AdNetwork = ad.Network,
            .AdUnit = ad.Unit,
            .AdFormat = ad.Format,
            .AdPlacement = ad.Placement,
            .Currency = "USD",
            .Revenue = ad.Revenue};
}

// The common part of all adapters. `Format` is the interface of a format, such as IBannerAdapter.
template <class Format>
class NetworkAdapter : public Format {
public:
    // The adapter lives as long as the network, so it never has to unsubscribe.
    NetworkAdapter(IAdNetwork& network, AdFormat format, std::string unitId)
        : network(network), unitId(std::move(unitId)) {
        network.OnNotice.Subscribe([this, format](const AdNotice& ad) {
            if (ad.Format == format) HandleNotice(ad);
        });
    }

protected:
    virtual void HandleNotice(const AdNotice& ad) {
        if (ad.Type == AdNotice::Loaded) this->OnLoadSucceeded.Raise(placement);
        if (ad.Type == AdNotice::LoadFailed) this->OnLoadFailed.Raise(CreateAdError(ad.ErrorCode, placement));
        if (ad.Type == AdNotice::RevenuePaid) this->OnImpressionSuccess.Raise(ToImpressionData(ad));
    }

    IAdNetwork& network;
    const std::string unitId;
    Placement placement;
};

// Adds the notices about ads that cover the game until the player closes them.
template <class Format>
class FullScreenAdapter : public NetworkAdapter<Format> {
protected:
    using NetworkAdapter<Format>::NetworkAdapter;
    void HandleNotice(const AdNotice& ad) override {
        NetworkAdapter<Format>::HandleNotice(ad);
        if (ad.Type == AdNotice::Displayed) this->OnShowSucceeded.Raise(this->placement);
        if (ad.Type == AdNotice::DisplayFailed) this->OnShowFailed.Raise(CreateAdError(ad.ErrorCode, this->placement));
        if (ad.Type == AdNotice::Clicked) this->OnClicked.Raise(this->placement);
        if (ad.Type == AdNotice::Hidden) this->OnClosed.Raise();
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

class Interstitial : public FullScreenAdapter<IInterstitialAdapter> {
public:
    Interstitial(IAdNetwork& network, std::string unitId)
        : FullScreenAdapter(network, AdFormat::Interstitial, std::move(unitId)) {}
    void Load() override { network.LoadInterstitial(unitId); }
};

class RewardVideo : public FullScreenAdapter<IRewardVideoAdapter> {
public:
    RewardVideo(IAdNetwork& network, std::string unitId)
        : FullScreenAdapter(network, AdFormat::RewardedVideo, std::move(unitId)) {}
    void Load() override { network.LoadRewardedAd(unitId); }
    bool IsReady() const override { return network.IsRewardedAdReady(unitId); }
    void Show(Placement newPlacement) override {
        placement = std::move(newPlacement);
        network.ShowRewardedAd(unitId, placement->Location);
    }

protected:
    void HandleNotice(const AdNotice& ad) override {
        FullScreenAdapter::HandleNotice(ad);
        if (ad.Type == AdNotice::Rewarded) OnRewarded.Raise(placement);
    }
};
}  // namespace

std::unique_ptr<IBannerAdapter> CreateBannerAdapter(IAdNetwork& network, std::string unitId, BannerPosition position) {
    return std::make_unique<Banner>(network, std::move(unitId), position);
}

std::unique_ptr<IInterstitialAdapter> CreateInterstitialAdapter(IAdNetwork& network, std::string unitId) {
    return std::make_unique<Interstitial>(network, std::move(unitId));
}

std::unique_ptr<IRewardVideoAdapter> CreateRewardVideoAdapter(IAdNetwork& network, std::string unitId) {
    return std::make_unique<RewardVideo>(network, std::move(unitId));
}
