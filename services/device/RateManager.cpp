#include "services/device/RateManager.h"

#include "engine/Window.h"
#include "framework/Settings.h"
#include "services/analytics/Journal.h"

namespace {
// One of the two steps that a store takes; whether it went without an error.
Task<bool> AskStore(std::string step) {
    Journal::Write("Review", step);
    co_await NextFrame();
    co_return true;
}
}  // namespace

Task<bool> RateManager::OpenPromptReview() {
    if (!co_await AskStore("request")) co_return false;
    co_return co_await AskStore("launch");
}

void RateManager::OpenStoreReview() { Window::OpenPage("market://details?id=" + Setting("BundleId")); }
