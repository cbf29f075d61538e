/*
 * Plays the part of an ad network and writes each request to the journal. Results arrive later,
 * through OnInitialized or OnNotice, because the coroutines first wait for the next frame. A
 * rewarded video passes from Load, which sets HasVideo, to Play, which uses it up, puts an AdVideo
 * on the screen and reports how it ended. The script command at the end controls the results
 * through the shared variables `ending` and `hasFill`, and reaches the network itself through
 * `current`.
 */
#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/screen/Text.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "services/ads/AdNetwork.h"
#include "services/analytics/Journal.h"

namespace {
constexpr double RevenueOfAVideo = 0.02;  // dollars
constexpr int CannotDisplay = -4205;

// What scripts have decided.
enum class Ending { Reward, Close, Broken } ending = Ending::Reward;
// Whether loads find an ad. Load reads it after its wait, so a script can still change the result
// of a load that has just been requested.
bool hasFill = true;

// The video on the screen. It is over when its time has run out or when it is closed, but a closed
// video does not count as watched. Play polls this state and destroys the object.
class AdVideo : public Component {
public:
    Text* txtLeft = nullptr;
    float Lasts = 2;  // seconds, also while the game stands still
    FIELDS(txtLeft, Lasts)
    ACTIONS(Close)

    void Close() { closed = true; }
    bool IsOver() const { return closed || Lasts <= 0; }
    bool IsWatched() const { return !closed; }

protected:
    void Update() override {
        // With the default of 2 seconds, the video closes itself after a little more than 1
        // second, before it could count as watched.
        if (ending == Ending::Close && Lasts < 1) Close();
        // Rounds up, so 1.2 seconds left are shown as 2, and 0 does not appear while time remains.
        txtLeft->SetText(std::to_string(int(std::ceil(Lasts))));
        Lasts -= Time::Step;
    }

private:
    bool closed = false;
};
COMPONENT(AdVideo)

class StandInAdNetwork : public IAdNetwork {
public:
    bool HasVideo = false;

    void Initialize(const std::string&) override {
        Journal::Write("Ads", "initialize");
        ReportInitialized();
    }

    void CreateBanner(const std::string& unit, BannerPosition position, Color background,
                      const std::string& placement) override {
        Journal::Write("Ads", "create banner",
                       {{"position", NameOf(position)}, {"background", ToText(background)}, {"placement", placement}});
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

    // The unit does not matter: a video loaded for one unit makes the others ready too.
    bool IsRewardedAdReady(const std::string&) const override { return HasVideo; }

    void ShowRewardedAd(const std::string& unit, const std::string& placement) override {
        Journal::Write("Ads", "show rewarded", {{"placement", placement}});
        Play({AdFormat::RewardedVideo, AdNotice::Displayed, unit, "StandIn", placement, RevenueOfAVideo});
    }

private:
    // Takes the notice by value, so Play can use one notice as the template for all its reports.
    void Tell(AdNotice ad, AdNotice::Kind what, int errorCode = 0) {
        ad.Type = what;
        ad.ErrorCode = errorCode;
        OnNotice.Raise(ad);
    }

    Task<> ReportInitialized() {
        co_await NextFrame();
        OnInitialized.Raise();
    }

    // `unit` is a copy, because a reference to the caller's string could dangle after the wait.
    Task<> Load(AdFormat format, std::string unit) {
        co_await NextFrame();
        AdNotice ad{.Format = format, .Unit = unit};
        // Set before the notice is raised, so that a handler of Loaded already finds the video
        // ready.
        if (hasFill && format == AdFormat::RewardedVideo) HasVideo = true;
        if (hasFill) Tell(ad, AdNotice::Loaded);
        else Tell(ad, AdNotice::LoadFailed, AdNetworkError::NoFill);
    }

    Task<> Play(AdNotice ad) {
        // The exchange comes first, so the video is used up even if `ending` is Broken. Showing
        // another one without a new load ends in DisplayFailed.
        bool canPlay = std::exchange(HasVideo, false) && ending != Ending::Broken;
        Ref<AdVideo> video;
        if (canPlay) video = Template::Find("AdVideo")->Instantiate(World::GetScene()).Get<AdVideo>();
        co_await NextFrame();
        if (!canPlay) co_return Tell(ad, AdNotice::DisplayFailed, CannotDisplay);

        Tell(ad, AdNotice::Displayed);
        // Also stops waiting if the video no longer exists. It then counts as not watched:
        // RevenuePaid and Hidden still follow, but Rewarded does not.
        co_await WaitUntil{[video] { return !video || video->IsOver(); }};
        bool isWatched = video && video->IsWatched();
        if (video) video->Owner().Destroy();
        if (isWatched) Tell(ad, AdNotice::Rewarded);
        Tell(ad, AdNotice::RevenuePaid);
        Tell(ad, AdNotice::Hidden);
    }
};

// Not owned: the caller of MakeAdNetwork holds the network. While this is null, the command only
// changes the settings for later loads.
StandInAdNetwork* current = nullptr;

// There is an ad at once, or none any more.
void SetVideo(bool isThere) {
    hasFill = isThere;
    if (current) current->HasVideo = isThere;
}

// `fail` also takes away a video that is already loaded, whereas `fill` only lets later loads
// succeed. After `fail`, a command such as `ad close` makes a video ready at once, without a
// Loaded notice.
void Steer(ScriptWords& words) {
    if (words.SkipWord("fail")) return SetVideo(false);
    if (words.SkipWord("fill")) {
        hasFill = true;
        return;
    }
    if (!hasFill) SetVideo(true);  // whoever says how ads end wants one
    if (words.SkipWord("reward")) ending = Ending::Reward;
    else if (words.SkipWord("close")) ending = Ending::Close;
    else if (words.SkipWord("broken")) ending = Ending::Broken;
    else throw ScriptError{"an ad ends with reward, close or broken, or there is none: fail, and later fill"};
}
const ScriptCommand ad("ad reward|close|broken|fail|fill",
                       "sets how ads end: watched, closed early, or not shown; fail: no ad is available; fill: ads are "
                       "available again when the game asks for them",
                       Steer, ScriptCommand::Lasting);
}  // namespace

std::unique_ptr<IAdNetwork> MakeAdNetwork() {
    auto network = std::make_unique<StandInAdNetwork>();
    current = network.get();
    return network;
}
