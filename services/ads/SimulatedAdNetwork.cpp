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

// The result of each video, as set by scripts.
enum class VideoResult { Reward, Close, Broken } videoResult = VideoResult::Reward;
bool hasFill = true;

class AdVideo : public Component {
public:
    Text* txtLeft = nullptr;
    float Lasts = 2;  // remaining seconds of the video
    FIELDS(txtLeft, Lasts)
    ACTIONS(Close)

    void Close() { closed = true; }
    bool IsOver() const { return closed || Lasts <= 0; }
    bool IsWatched() const { return !closed; }

protected:
    void Update() override {
        if (videoResult == VideoResult::Close && Lasts < 1) Close();
        txtLeft->SetText(std::to_string(int(std::ceil(Lasts))));
        Lasts -= Time::Step;
    }

private:
    bool closed = false;
};
COMPONENT(AdVideo)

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
        PlayVideo({AdFormat::RewardedVideo, AdNotice::Displayed, unit, "StandIn", placement, RevenuePerVideo});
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
        AdNotice ad{.Format = format, .Unit = unit};
        if (hasFill && format == AdFormat::RewardedVideo) HasVideo = true;
        if (hasFill) RaiseNotice(ad, AdNotice::Loaded);
        else RaiseNotice(ad, AdNotice::LoadFailed, AdNetworkError::NoFill);
    }

    Task<> PlayVideo(AdNotice ad) {
        bool canPlay = std::exchange(HasVideo, false) && videoResult != VideoResult::Broken;
        Ref<AdVideo> video;
        if (canPlay) video = Template::Find("AdVideo")->Instantiate(World::GetScene()).GetComponent<AdVideo>();
        co_await NextFrame();
        if (!canPlay) co_return RaiseNotice(ad, AdNotice::DisplayFailed, DisplayErrorCode);

        RaiseNotice(ad, AdNotice::Displayed);
        co_await WaitUntil{[video] { return !video || video->IsOver(); }};
        bool isWatched = video && video->IsWatched();
        if (video) video->Owner().Destroy();
        if (isWatched) RaiseNotice(ad, AdNotice::Rewarded);
        RaiseNotice(ad, AdNotice::RevenuePaid);
        RaiseNotice(ad, AdNotice::Hidden);
    }
};

SimulatedAdNetwork* current = nullptr;

// Makes a video available or unavailable immediately.
void SetVideoAvailable(bool isAvailable) {
    hasFill = isAvailable;
    if (current) current->HasVideo = isAvailable;
}

void SetAdResult(ScriptWords& words) {
    if (words.TrySkipWord("fail")) return SetVideoAvailable(false);
    if (words.TrySkipWord("fill")) {
        hasFill = true;
        return;
    }
    if (!hasFill) SetVideoAvailable(true);  // the script needs an available video to test the result
    if (words.TrySkipWord("reward")) videoResult = VideoResult::Reward;
    else if (words.TrySkipWord("close")) videoResult = VideoResult::Close;
    else if (words.TrySkipWord("broken")) videoResult = VideoResult::Broken;
    else throw ScriptError{"expected reward, close, broken, fail or fill"};
}
const ScriptCommand ad("ad reward|close|broken|fail|fill",
                       "sets how ads end: watched, closed early, or not shown; fail: no ad is available; fill: ads are "
                       "available again when the game asks for them",
                       SetAdResult, ScriptCommand::RepeatedAfterRestart);
}  // namespace

std::unique_ptr<IAdNetwork> CreateAdNetwork() {
    auto network = std::make_unique<SimulatedAdNetwork>();
    current = network.get();
    return network;
}
