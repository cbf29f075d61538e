/*
 * Runs the countdown of a simulated video and lets scripts change the shared `simulatedAds`.
 * Update() reads the result in each frame, so a script can still make a running video close early,
 * whereas Broken is checked only when the video is about to be shown.
 */
#include "services/ads/SimulatedAds.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/script/Script.h"

COMPONENT(AdVideo);

void AdVideo::Update() {
    // Closing before the countdown reaches zero makes IsWatched() false, so no reward follows.
    const bool isLastSecond = remainingSeconds < 1;
    if (simulatedAds.VideoResult == SimulatedAds::Close && isLastSecond) Close();
    // Rounded up, so 1.2 seconds are shown as 2 and 0.3 as 1.
    txtLeft->SetText(std::to_string(int(std::ceil(remainingSeconds))));
    remainingSeconds -= Time::Step;
}

namespace {
void ConfigureAds(ScriptWords& words) {
    static const std::map<std::string, SimulatedAds::Result> results = {
        {"reward", SimulatedAds::Reward}, {"close", SimulatedAds::Close}, {"broken", SimulatedAds::Broken}};
    const std::string behavior = words.ReadNextText();
    if (behavior == "fail") {
        // Also drops a video that has already loaded, so that IsRewardedAdReady() returns false at
        // once.
        simulatedAds.HasAds = simulatedAds.HasLoadedVideo = false;
    } else if (behavior == "fill") {
        simulatedAds.HasAds = true;
    } else if (results.contains(behavior)) {
        simulatedAds.VideoResult = results.at(behavior);
        // After `fail`, a video counts as loaded immediately, without waiting for the game's next
        // load request.
        const bool needsVideo = !simulatedAds.HasAds;  // to test the result
        if (needsVideo) simulatedAds.HasAds = simulatedAds.HasLoadedVideo = true;
    } else {
        throw ScriptError{"expected reward, close, broken, fail or fill"};
    }
}
const ScriptCommand ad("ad reward|close|broken|fail|fill",
                       "sets how ads end: watched, closed early, or not shown; fail: no ad is available; fill: ads are "
                       "available again when the game asks for them",
                       ConfigureAds, ScriptCommand::RepeatedAfterRestart);
}  // namespace
