// A stand-in for an ad network. Its videos are a picture with a countdown. Test scripts decide how the videos end, see
// SimulatedAds.h. The network exists until the program ends, so its tasks can safely use its members.
#include "engine/world/Template.h"
#include "services/RunInBackground.h"
#include "services/ads/AdNetwork.h"
#include "services/ads/SimulatedAds.h"
#include "services/analytics/Journal.h"

namespace {
constexpr double RevenuePerVideo = 0.02;  // US dollars
constexpr int DisplayErrorCode = -4205;

class SimulatedAdNetwork : public IAdNetwork {
public:
    void Initialize(const std::string&) override {
        Journal::Write("Ads", "initialize");
        simulatedAds.HasLoadedVideo = false;
        RunInBackground(ReportInitialized());
    }

    void CreateBanner(const std::string& unit, BannerPosition position, Color background,
                      const std::string& placement) override {
        Journal::Write(
            "Ads", "create banner",
            {{"position", GetEnumName(position)}, {"background", ToText(background)}, {"placement", placement}});
        RunInBackground(Load(AdFormat::Banner, unit));
    }

    void LoadInterstitial(const std::string& unit) override {
        Journal::Write("Ads", "load interstitial");
        RunInBackground(Load(AdFormat::Interstitial, unit));
    }

    void LoadRewardedAd(const std::string& unit) override {
        Journal::Write("Ads", "load rewarded");
        RunInBackground(Load(AdFormat::RewardedVideo, unit));
    }

    bool IsRewardedAdReady(const std::string&) const override { return simulatedAds.HasLoadedVideo; }

    void ShowRewardedAd(const std::string& unit, const std::string& placement) override {
        Journal::Write("Ads", "show rewarded", {{"placement", placement}});
        const bool canPlay = simulatedAds.HasLoadedVideo && simulatedAds.VideoResult != SimulatedAds::Broken;
        simulatedAds.HasLoadedVideo = false;
        const AdNotice ad{.Format = AdFormat::RewardedVideo,
                          .Unit = unit,
                          .Network = "StandIn",
                          .Placement = placement,
                          .Revenue = RevenuePerVideo};
        RunInBackground(canPlay ? PlayVideo(ad) : ReportDisplayError(ad));
    }

private:
    // Notifies the game of something that has happened to this ad. `ad` already contains the fields that describe the
    // ad itself, such as its format.
    void RaiseNotice(const AdNotice& ad, AdNotice::Kind type, int errorCode = 0) {
        AdNotice notice = ad;
        notice.Type = type;
        notice.ErrorCode = errorCode;
        OnNotice.Raise(notice);
    }

    Task<> ReportInitialized() {
        co_await NextFrame();
        OnInitialized.Raise();
    }

    Task<> Load(AdFormat format, std::string unit) {
        co_await NextFrame();
        const AdNotice ad{.Format = format, .Unit = unit};
        if (!simulatedAds.HasAds) {
            RaiseNotice(ad, AdNotice::LoadFailed, AdNetworkError::NoFill);
            co_return;
        }
        if (format == AdFormat::RewardedVideo) simulatedAds.HasLoadedVideo = true;
        RaiseNotice(ad, AdNotice::Loaded);
    }

    Task<> ReportDisplayError(AdNotice ad) {
        co_await NextFrame();
        RaiseNotice(ad, AdNotice::DisplayFailed, DisplayErrorCode);
    }

    Task<> PlayVideo(AdNotice ad) {
        Ref<AdVideo> video = Template::Find("AdVideo")->Instantiate(World::GetScene()).GetComponent<AdVideo>();
        co_await NextFrame();
        RaiseNotice(ad, AdNotice::Displayed);
        co_await WaitUntil{[video] { return !video || video->IsOver(); }};
        const bool isWatched = video && video->IsWatched();
        if (video) video->Owner().Destroy();
        if (isWatched) RaiseNotice(ad, AdNotice::Rewarded);
        RaiseNotice(ad, AdNotice::RevenuePaid);  // networks also pay for videos that the player has closed early
        RaiseNotice(ad, AdNotice::Hidden);
    }
};
}  // namespace

std::unique_ptr<IAdNetwork> CreateAdNetwork() { return std::make_unique<SimulatedAdNetwork>(); }
