// Adapts an ad network to the interfaces that the game uses, one for each format of ads. All formats share the network,
// and the game uses one ad unit of each format. So each adapter handles all notices about its own format: it raises an
// event such as OnLoadSucceeded for a notice such as AdNotice::Loaded.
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

// Calls `handleNotice` for each notice about an ad of this format. Adapters live as long as the network, so they never
// have to unsubscribe.
void ListenForNotices(IAdNetwork& network, AdFormat format, std::function<void(const AdNotice&)> handleNotice) {
    network.OnNotice.Subscribe([format, handleNotice](const AdNotice& notice) {
        if (notice.Format == format) handleNotice(notice);
    });
}

// Raises the event for a notice that exists for all formats. `placement` can be null.
void RaiseCommonEvent(IAdFormat& ad, const AdNotice& notice, const Placement& placement) {
    switch (notice.Type) {
        case AdNotice::Loaded:
            ad.OnLoadSucceeded.Raise(placement);
            break;
        case AdNotice::LoadFailed:
            ad.OnLoadFailed.Raise(CreateAdError(notice.ErrorCode, placement));
            break;
        case AdNotice::RevenuePaid:
            ad.OnImpressionSuccess.Raise(ToImpressionData(notice));
            break;
        default:
            break;
    }
}

// Raises the event for a notice about an ad that covers the game until the player closes it.
void RaiseFullScreenEvent(IFullScreenAd& ad, const AdNotice& notice, const Placement& placement) {
    switch (notice.Type) {
        case AdNotice::Displayed:
            ad.OnShowSucceeded.Raise(placement);
            break;
        case AdNotice::DisplayFailed:
            ad.OnShowFailed.Raise(CreateAdError(notice.ErrorCode, placement));
            break;
        case AdNotice::Clicked:
            ad.OnClicked.Raise(placement);
            break;
        case AdNotice::Hidden:
            ad.OnClosed.Raise();
            break;
        default:
            RaiseCommonEvent(ad, notice, placement);
    }
}

class Banner : public IBannerAdapter {
public:
    Banner(IAdNetwork& network, std::string unitId, BannerPosition position)
        : network(network), unitId(std::move(unitId)), position(position) {
        ListenForNotices(network, AdFormat::Banner,
                         [this](const AdNotice& notice) { RaiseCommonEvent(*this, notice, placement); });
    }
    void Load() override { network.CreateBanner(unitId, position, White, placement->Location); }

private:
    static constexpr Color White = {1, 1, 1, 1};
    IAdNetwork& network;
    const std::string unitId;
    const BannerPosition position;
    const Placement placement = MakePlacement("Banner");
};

// An ad between two screens. The game only loads such ads and never shows them, so they have no placement.
class Interstitial : public IInterstitialAdapter {
public:
    Interstitial(IAdNetwork& network, std::string unitId) : network(network), unitId(std::move(unitId)) {
        ListenForNotices(network, AdFormat::Interstitial,
                         [this](const AdNotice& notice) { RaiseCommonEvent(*this, notice, /*placement=*/nullptr); });
    }
    void Load() override { network.LoadInterstitial(unitId); }

private:
    IAdNetwork& network;
    const std::string unitId;
};

class RewardVideo : public IRewardVideoAdapter {
public:
    RewardVideo(IAdNetwork& network, std::string unitId) : network(network), unitId(std::move(unitId)) {
        ListenForNotices(network, AdFormat::RewardedVideo, [this](const AdNotice& notice) {
            if (notice.Type == AdNotice::Rewarded) OnRewarded.Raise(shownPlacement);
            else RaiseFullScreenEvent(*this, notice, shownPlacement);
        });
    }
    void Load() override { network.LoadRewardedAd(unitId); }
    bool IsReady() const override { return network.IsRewardedAdReady(unitId); }
    void Show(Placement placement) override {
        shownPlacement = std::move(placement);
        network.ShowRewardedAd(unitId, shownPlacement->Location);
    }

private:
    IAdNetwork& network;
    const std::string unitId;
    Placement shownPlacement;  // of the last ad; null before the first one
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
