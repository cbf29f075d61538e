#include "services/device/RateManager.h"

#include "engine/Window.h"
#include "engine/script/Script.h"
#include "framework/Settings.h"
#include "services/analytics/Journal.h"

namespace {
std::string failingStep;  // as scripts have decided

void Steer(ScriptWords& words) {
    if (words.SkipWord("works")) failingStep = "";
    else if (words.SkipWord("no-request")) failingStep = "request";
    else if (words.SkipWord("no-launch")) failingStep = "launch";
    else throw ScriptError{"the review works, or fails at a step: no-request, no-launch"};
}
const ScriptCommand review("review works|no-request|no-launch", "sets at which step the store's rating prompt fails",
                           Steer, ScriptCommand::Lasting);

// One of the two steps that a store takes; whether it went without an error.
Task<bool> AskStore(std::string step) {
    Journal::Write("Review", step);
    co_await NextFrame();
    co_return step != failingStep;
}
}  // namespace

Task<bool> RateManager::OpenPromptReview() {
    if (!co_await AskStore("request")) co_return false;
    co_return co_await AskStore("launch");
}

void RateManager::OpenStoreReview() { Window::OpenWebPage("market://details?id=" + GetSetting("BundleId")); }
