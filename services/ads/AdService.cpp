#include "services/ads/AdService.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/screen/Text.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
// No network sells ads to this game yet. A picture with a clock plays the part of one; scripts say how it ends.
enum class Ending { Reward, Close, Fail } ending = Ending::Reward;

const ScriptCommand ad(
    "ad reward|close|fail", "how ads end from now on: watched, closed too early, or there is none",
    [](ScriptWords& words) {
        if (words.Take("reward")) ending = Ending::Reward;
        else if (words.Take("close")) ending = Ending::Close;
        else if (words.Take("fail")) ending = Ending::Fail;
        else throw ScriptFault{"an ad ends with reward, close or fail"};
    },
    ScriptCommand::Lasting);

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
        if (ending == Ending::Close && Lasts < 1) Close();
        txtLeft->Set(std::to_string(int(std::ceil(Lasts))));
        Lasts -= Time::Step;
    }

private:
    bool closed = false;
};
COMPONENT(AdVideo)

class AdService : public IAdService {
public:
    Task<> OnInit() override {
        hasBegun = true;
        co_return;
    }

    bool IsReady() const override { return hasBegun && ending != Ending::Fail; }

    Task<bool> ShowRewardVideo(std::string placement) override {
        Log("[AdService] an ad for " + (placement.empty() ? "a reward" : placement));
        Ref<AdVideo> video = Template::Find("AdVideo")->Make(World::Scene()).Get<AdVideo>();
        co_await When{[video] { return !video || video->IsOver(); }};
        if (!video) co_return false;
        video->Owner().Destroy();
        co_return video->IsWatched();
    }

private:
    bool hasBegun = false;
};
SERVICE(IAdService, AdService)
}  // namespace
