#include "services/device/RateManager.h"

#include "engine/Window.h"
#include "engine/script/Script.h"
#include "framework/Settings.h"
#include "services/analytics/Journal.h"

namespace {
std::string failingStep;  // the step that fails, as set by scripts; empty = none

void SetFailingStep(ScriptWords& words) {
    if (words.TrySkipWord("works")) failingStep = "";
    else if (words.TrySkipWord("no-request")) failingStep = "request";
    else if (words.TrySkipWord("no-launch")) failingStep = "launch";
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
    if (!co_await RunStoreStep("request")) co_return false;
    co_return co_await RunStoreStep("launch");
}

void RateManager::OpenStoreReview() { Window::OpenWebPage("market://details?id=" + GetSetting("BundleId")); }
