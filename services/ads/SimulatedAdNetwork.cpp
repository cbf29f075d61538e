// A stand-in for an ad network. Its videos are a picture with a countdown. Test scripts decide how the videos end.
#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/screen/Text.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "services/ads/AdNetwork.h"
#include "services/analytics/Journal.h"

namespace {
constexpr double RevenuePerVideo = 0.02;  // US dollars
constexpr int DisplayErrorCode = -4205;

// The result of each video, as set by test scripts.
enum class VideoResult { Reward, Close, Broken } videoResult = VideoResult::Reward;
bool hasAds = true;  // whether the network has ads when the game requests them

// The picture with the countdown and a button that closes it early.
class AdVideo : public Component {
public:
    Text* txtLeft = nullptr;
    FIELDS(txtLeft)
    ACTIONS(Close)

    void Close() { isClosed = true; }
    bool IsOver() const { return isClosed || remainingSeconds <= 0; }
    bool IsWatched() const { return !isClosed; }

protected:
    void Update() override {
        const bool isLastSecond = remainingSeconds < 1;
        if (videoResult == VideoResult::Close && isLastSecond) Close();
        txtLeft->SetText(std::to_string(int(std::ceil(remainingSeconds))));
        remainingSeconds -= Time::Step;
    }

private:
    float remainingSeconds = 2;
    bool isClosed = false;
};
COMPONENT(AdVideo);

class SimulatedAdNetwork : public IAdNetwork {
public:
    bool HasVideo = false;

    void Initialize(const std::string&) override {
        Journal::Write("Ads", "initialize");
        ReportInitialized();
    }

    void CreateBanner(const std::string& unit, BannerPosition position, Color background,
                      const std::string& placement) override {
        Journal::Write(
            "Ads", "create banner",
            {{"position", GetEnumName(position)}, {"background", ToText(background)}, {"placement", placement}});
        Load(AdFormat::Banner, unit);
    }

    void LoadInterstitial(const std::string& unit) override {
        Journal::Write("Ads", "load interstitial");
        Load(AdFormat::Interstitial, unit);
    }

    void LoadRewardedAd(const std::string& unit) override {
        Journal::Write("Ads", "load rewarded");
        Load(AdFormat::RewardedVideo, unit);
    }

    bool IsRewardedAdReady(const std::string&) const override { return HasVideo; }

    void ShowRewardedAd(const std::string& unit, const std::string& placement) override {
        Journal::Write("Ads", "show rewarded", {{"placement", placement}});
        const bool canPlay = HasVideo && videoResult != VideoResult::Broken;
        HasVideo = false;
        const AdNotice ad{.Format = AdFormat::RewardedVideo,
                          .Unit = unit,
                          .Network = "StandIn",
                          .Placement = placement,
                          .Revenue = RevenuePerVideo};
        if (canPlay) PlayVideo(ad);
        else ReportDisplayError(ad);
    }

private:
    void RaiseNotice(AdNotice ad, AdNotice::Kind kind, int errorCode = 0) {
        ad.Type = kind;
        ad.ErrorCode = errorCode;
        OnNotice.Raise(ad);
    }

    Task<> ReportInitialized() {
        co_await NextFrame();
        OnInitialized.Raise();
    }

    Task<> Load(AdFormat format, std::string unit) {
        co_await NextFrame();
        const AdNotice ad{.Format = format, .Unit = unit};
        if (!hasAds) {
            RaiseNotice(ad, AdNotice::LoadFailed, AdNetworkError::NoFill);
            co_return;
        }
        if (format == AdFormat::RewardedVideo) HasVideo = true;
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
        RaiseNotice(ad, AdNotice::RevenuePaid);
        RaiseNotice(ad, AdNotice::Hidden);
    }
};

SimulatedAdNetwork* currentNetwork = nullptr;  // exists as long as the app

// Makes ads available or unavailable immediately, even if the game has already loaded the next video.
void SetAdsAvailable(bool areAvailable) {
    hasAds = areAvailable;
    if (currentNetwork) currentNetwork->HasVideo = areAvailable;
}

VideoResult ReadVideoResult(ScriptWords& words) {
    if (words.TrySkipWord("reward")) return VideoResult::Reward;
    if (words.TrySkipWord("close")) return VideoResult::Close;
    if (words.TrySkipWord("broken")) return VideoResult::Broken;
    throw ScriptError{"expected reward, close, broken, fail or fill"};
}

// Makes ads available again as soon as the game requests the next one.
void RefillAdsAtNextRequest() { hasAds = true; }

void SetVideoResult(VideoResult newResult) {
    if (!hasAds) SetAdsAvailable(true);  // the script needs an available video to test the result
    videoResult = newResult;
}

void ConfigureAds(ScriptWords& words) {
    if (words.TrySkipWord("fail")) SetAdsAvailable(false);
    else if (words.TrySkipWord("fill")) RefillAdsAtNextRequest();
    else SetVideoResult(ReadVideoResult(words));
}
const ScriptCommand ad("ad reward|close|broken|fail|fill",
                       "sets how ads end: watched, closed early, or not shown; fail: no ad is available; fill: ads are "
                       "available again when the game asks for them",
                       ConfigureAds, ScriptCommand::RepeatedAfterRestart);
}  // namespace

std::unique_ptr<IAdNetwork> CreateAdNetwork() {
    auto network = std::make_unique<SimulatedAdNetwork>();
    currentNetwork = network.get();
    return network;
}
