#include "services/device/RateManager.h"

#include "engine/Window.h"
#include "engine/script/Script.h"
#include "framework/Settings.h"
#include "services/analytics/Journal.h"

namespace {
// The two steps that open the store's rating prompt. The journal contains these names.
const std::string RequestStep = "request", LaunchStep = "launch";

std::string failingStep;  // the step that fails, as set by test scripts; empty = none

void SetFailingStep(ScriptWords& words) {
    if (words.TrySkipWord("works")) failingStep.clear();
    else if (words.TrySkipWord("no-request")) failingStep = RequestStep;
    else if (words.TrySkipWord("no-launch")) failingStep = LaunchStep;
    else throw ScriptError{"expected works, no-request or no-launch"};
}
const ScriptCommand review("review works|no-request|no-launch", "sets at which step the store's rating prompt fails",
                           SetFailingStep, ScriptCommand::RepeatedAfterRestart);

// Simulates a step of the store's rating prompt: `RequestStep` or `LaunchStep`. Returns false if a test script has made
// the step fail.
Task<bool> RunStoreStep(std::string step) {
    Journal::Write("Review", step);
    co_await NextFrame();
    co_return step != failingStep;
}
}  // namespace

Task<bool> RateManager::OpenPromptReview() {
    const bool isPromptReady = co_await RunStoreStep(RequestStep);
    if (!isPromptReady) co_return false;
    co_return co_await RunStoreStep(LaunchStep);
}

void RateManager::OpenStoreReview() { Window::OpenWebPage("market://details?id=" + GetSetting("BundleId")); }
