#include "services/device/RateManager.h"

#include "engine/Window.h"
#include "engine/script/Script.h"
#include "framework/Settings.h"
#include "services/analytics/Journal.h"

namespace {
// The steps of a store review, as they are named in the journal.
const std::string RequestStep = "request", LaunchStep = "launch";

std::string failingStep;  // the step that fails, as set by scripts; empty = none

void SetFailingStep(ScriptWords& words) {
    if (words.TrySkipWord("works")) failingStep.clear();
    else if (words.TrySkipWord("no-request")) failingStep = RequestStep;
    else if (words.TrySkipWord("no-launch")) failingStep = LaunchStep;
    else throw ScriptError{"expected works, no-request or no-launch"};
}
const ScriptCommand review("review works|no-request|no-launch", "sets at which step the store's rating prompt fails",
                           SetFailingStep, ScriptCommand::RepeatedAfterRestart);

// Runs one of the two steps of a store review. Returns whether it succeeded.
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
